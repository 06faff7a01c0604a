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
class InteractionCraftSlotWidget;
class InteractionMenuWidget;
class InteractionObject;
class Selectable;

// The menu of the present target: its verbs in a ring around it, joined by lines, with arrows when there are more than
// fit. It stays at the thing as the camera moves.
class InteractionMenuListWidget : public AnimationWidget {
public:
    engine::Signal<const InteractionMenuData&> OnClickInteractionMenu;
    engine::Signal<const std::string&> OnGatheringQueueClick;  // of which resource

    void Show();
    void Hide();
    engine::SceneObject* FindMenu(InteractionData::Interaction verb, std::string_view id) const;  // null for none

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(InteractionMenuListWidget)

private:
    void UpdateMenuList();
    void Layout();
    void Set(const InteractionMenuList& list);
    int FindEmptyIndex() const;
    void RepositionMenuItems();
    void RepositionLines();
    float RadianOf(int index) const;
    void TurnPage(int pages);
    void SetGatheringQueueList();
    void SetCraftSlots();

    float _radius = 150;                               // units of the interface
    float _visibleStartDegree = 30;                    // of slot 0, from the right, against the clock
    std::vector<int> _visibleOrder{0, 5, 1, 4, 2, 3};  // the slots, in the order in which they are taken
    engine::Ref<engine::ui::Label> _targetNameLabel;
    engine::Ref<Selectable> _nextArrow;
    engine::Ref<Selectable> _prevArrow;
    engine::Ref<engine::ui::Sprite> _linkLineBase;
    engine::Ref<InteractionMenuWidget> _interactionMenuWidget;  // the template of all entries
    engine::Ref<InteractionCraftSlotWidget> _craftSlot;         // of a workbench
    ListObjectPool<engine::ui::Sprite> _linkLines;
    ListObjectPool<InteractionMenuWidget> _menus;
    ListObjectPool<InteractionCraftSlotWidget> _craftSlots;

    std::shared_ptr<InteractionObject> _menuTarget;
    bool _updateFlag = false;
    bool _isShow = false;
    int _visiblePage = 0;
    int _shownResetFrame = -1;  // of the menu that is shown
};
