#pragma once

#include <memory>
#include <vector>

#include "interaction/InteractionMenu.h"
#include "uikit/AnimationWidget.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
class InteractionCraftSlots;
class InteractionMenuWidget;
class InteractionObject;
class InteractionSubMenuWidget;
class Selectable;

// The menu of the present target: its verbs in a ring around it, joined by lines, with arrows when there are more than
// fit. It stays at the thing as the camera moves. An entry can unfold a few choices of its own.
//
// Its operations stand in two files: what is in the menu (InteractionMenuListWidget.cpp), and where on the ring
// (InteractionMenuRing.cpp).
class InteractionMenuListWidget : public AnimationWidget {
public:
    using Interaction = InteractionData::Interaction;

    engine::Signal<const InteractionMenuData&> OnClickInteractionMenu;
    engine::Signal<const std::string&> OnGatheringQueueClick;  // of which resource

    void Show();
    void Hide();
    engine::SceneObject* FindMenu(Interaction verb, std::string_view id) const;  // without an id, any

    // Other verbs around that entry, for the same thing; asked for again, they fold.
    void ShowSubmenus(Interaction parent, std::string_view parentId, const std::vector<Interaction>& verbs);
    void ClearSubMenus();

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(InteractionMenuListWidget)

protected:
    void OnFadeOut() override;

private:
    void UpdateMenuList();
    void Layout();
    void Set(const InteractionMenuList& list);
    int FindEmptyIndex() const;
    void OnClickMenu(const InteractionMenuWidget& menu);
    void OnClickSubmenu(Interaction verb);
    void SetGatheringQueueList();
    void SetCraftSlots(bool isNew);
    float RoomForPanel(float middle) const;
    int WidthOfToDos() const;
    float RoomForToDos(float middle) const;  // how far it moves aside from them
    float LowestMiddle() const;

    int VisibleCountPerPage() const { return static_cast<int>(_visibleOrder.size()); }
    bool IsOnPage(const InteractionMenuWidget& menu) const;
    int SlotOf(int index) const;
    float RadianOf(int slot) const;
    float LineGap(int slot) const;
    void PackEntries();
    void RepositionMenuItems();
    void RepositionLines(bool instant);
    void RepositionMenuMultipleLines();
    void RepositionMenuOneLine(const InteractionMenuWidget& menu);
    void TurnPage(int pages);

    float _radius = 150;                               // units of the interface
    float _visibleStartDegree = 30;                    // of slot 0, from the right, against the clock
    std::vector<int> _visibleOrder{0, 5, 1, 4, 2, 3};  // the slots, in the order in which they are taken
    engine::Ref<engine::ui::Label> _targetNameLabel;
    engine::Ref<engine::SceneObject> _pageButtonContainer;
    engine::Ref<Selectable> _nextArrow;
    engine::Ref<Selectable> _prevArrow;
    engine::Ref<engine::SceneObject> _linkLineContainer;
    engine::Ref<engine::ui::Sprite> _linkLineBase;
    engine::Ref<InteractionMenuWidget> _interactionMenuWidget;  // the template of all entries
    engine::Ref<InteractionSubMenuWidget> _baseSubMenu;
    engine::Ref<InteractionCraftSlots> _craftSlots;  // of a workbench
    ListObjectPool<engine::ui::Sprite> _linkLines;
    ListObjectPool<InteractionMenuWidget> _menus;
    ListObjectPool<InteractionSubMenuWidget> _subMenus;

    std::shared_ptr<InteractionObject> _menuTarget;
    engine::Ref<InteractionMenuWidget> _subMenuParent;
    std::vector<Interaction> _subMenuList;
    bool _updateFlag = false;
    bool _isShow = false;
    int _visiblePage = 0;
    int _shownResetFrame = -1;  // of the menu that is shown
};
