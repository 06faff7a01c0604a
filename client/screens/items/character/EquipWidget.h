/*
 * Declares the pane where equipment is changed. It looks at one preset and one place at a time,
 * and what it looks at can differ from what the player wears: a locked equipment or the costume
 * can be selected without becoming the current one. The selected place lives in EquipSlotsWidget,
 * while the preset and the picked item live here.
 */
#pragma once

#include "items/EquipSystem.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
}
namespace Logic::Item {
class IItemEvaluator;
}
class EquipPresetTab;
class EquipSlotsWidget;
class ItemList;
class Selectable;
class SelectableButton;

// Where the player dresses: he chooses one of his equipments or his costume, a place on his body, and something that
// fits there.
class EquipWidget : public engine::Component {
public:
    using EquipSlotType = Shared::Item::EquipSlotType;
    using ItemPtr = Logic::Item::ItemPtr;

    EquipPlace SelectedSlot() const;
    // Set when an item is selected in the list. It is cleared when a slot is selected and when a
    // change is sent, after which the button goes by what the slot holds.
    ItemPtr LastSelected;  // in the list; null for none
    EquipSlotType SelectedEquipPreset() const { return _selectedEquipPreset; }
    // Changes only the view and also selects the slot again, which clears LastSelected.
    void SelectEquipPreset(EquipSlotType preset);
    void SelectSlot(EquipPlace slot);

    // What the guide's hand can point at; null while it is not there.
    engine::SceneObject* GetSlotTransform(EquipPlace slot) const;
    engine::SceneObject* GetItemTransform(const Logic::Item::IItemEvaluator* evaluator) const;
    engine::SceneObject* GetEquipButtonTransform() const;

    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(EquipWidget)

private:
    bool UsableEquipPresetSelected() const;
    void OnPresetTab(EquipPresetTab& tab);
    void ChangePreset(EquipSlotType preset);
    // Sets the flag and shows or takes away the ring, but redraws nothing. The caller has to
    // refresh afterwards.
    void SetWaiting(bool isWaiting);
    void RefreshEquipSlotContainer();
    void RefreshItemList();
    bool IsForSelectedSlot(const Logic::Item::ItemData& item) const;
    void RefreshEquipButton();
    void ToggleEquipLastSelectedItem();
    void OnUpdateSelectItem();
    void SetTitle(std::string_view title);
    void OpenTitles();

    engine::Ref<Selectable> _tabForEquipPreset;
    engine::Ref<Selectable> _tabForAvatarEquip;
    engine::Ref<engine::SceneObject> _equipPane;
    engine::Ref<engine::SceneObject> _equipPresetTabs;
    engine::Ref<EquipPresetTab> _equipPresetTab;
    engine::Ref<engine::SceneObject> _titleSelector;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<EquipSlotsWidget> _equipSlotWidget;
    engine::Ref<engine::SceneObject> _infoAvatarEquip;
    engine::Ref<engine::SceneObject> _infoLockedPreset;
    engine::Ref<SelectableButton> _buyButton;
    engine::Ref<SelectableButton> _equipButton;
    engine::Ref<ItemList> _itemList;
    engine::Ref<engine::SceneObject> _emptyItemList;

    ListObjectPool<EquipPresetTab> _tabs;
    // Invalid until the first OnEnable, which takes over the current one from EquipSystem.
    EquipSlotType _selectedEquipPreset = EquipSlotType::Invalid;
    // Set when a request is sent, not when it succeeds. OnDisable reads and clears it to decide on
    // the motion.
    bool _equipChanged = false;  // since it is shown
    // While true, no preset counts as usable, which hides the slots and the list of an equipment
    // and suppresses the button.
    bool _waitForChangingPreset = false;
};
