#pragma once

#include <map>
#include <string>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "items/ItemData.h"

namespace engine::ui {
class Label;
}
class ItemIcon;
class ItemIconTex;
class ItemList;
class Selectable;
class SlotContainer;

// The items of the player's bag that go into the slot that he is filling. Those that don't for some reason can be
// looked at, and say why.
class MaterialSelectWidget : public engine::Component {
public:
    engine::Signal<> ItemSelectionUpdated;  // the player picked something, or took it back

    void Set(SlotContainer* slotContainer) { _slotContainer = slotContainer; }
    void Refresh();
    void ResetpositionItemList();
    ItemIcon* GetFirstSelectableEnabledItemOrNull() const;

    void OnCreate() override;

    REFLECTED_COMPONENT(MaterialSelectWidget)

private:
    enum class WarningType {
        None,
        InsufficientTagLevel,
        Unmodifiable,
        SelectedByOtherSlot,
        PreviouslyAssigned,
        Locked
    };

    void RefreshUpperBar();
    void RefreshItemList();
    void SetWarnings();
    void RefreshMaterialInfo();
    void OnUpdateSelectItem();
    void OnClickHelpLink();
    static std::string TextOf(WarningType warning);

    engine::Ref<engine::ui::Label> _textMaterialName;
    engine::Ref<engine::ui::Label> _textMaterialCount;
    engine::Ref<engine::SceneObject> _helpLinkSprite;
    engine::Ref<engine::ui::Label> _textRequirement;  // levels, tags and materials
    engine::Ref<Selectable> _marketSearchButton;
    engine::Ref<ItemList> _itemList;
    engine::Ref<engine::ui::Label> _emptyLabel;

    // What there is to know of the item that he touched last. A tap tells more.
    engine::Ref<engine::SceneObject> _itemInfo;
    engine::Ref<ItemIconTex> _itemInfoIcon;
    engine::Ref<engine::ui::Label> _itemInfoName;
    engine::Ref<engine::ui::Label> _itemInfoWarning;

    SlotContainer* _slotContainer = nullptr;
    std::map<std::string, WarningType> _warningDictionary;  // by item
    bool _refreshingItemList = false;
};
