#pragma once

#include "engine/math/Vectors.h"
#include "items/EquipSystem.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemGradeViewer;
class ItemIconTex;
class ItemModifiedCountViewer;

// One place on the body, and what is worn there.
class EquipSlot : public SelectableWidget {
public:
    using DurabilityState = Logic::Item::DurabilityState;
    using ItemPtr = Logic::Item::ItemPtr;

    EquipPlace Part = EquipPlace::Invalid;  // of the body

    void Set(EquipPlace slot);
    const ItemPtr& Item() const { return _item; }
    void SetItem(const ItemPtr& item);

    static void ShowDurability(engine::ui::Sprite& sign, DurabilityState state);  // only when it is not good

    REFLECTED_COMPONENT(EquipSlot)

protected:
    void OnInit() override { ClickSound = UISound::ClickType::ButtonMedium; }
    void OnRefresh(State state) override;

private:
    engine::Ref<ItemIconTex> _iconSprite;
    engine::Ref<ItemGradeViewer> _gradeViewer;
    engine::Ref<ItemModifiedCountViewer> _modifiedCountViewer;
    engine::Ref<engine::ui::Sprite> _background;
    engine::Ref<engine::ui::Sprite> _bgIconSprite;
    engine::Ref<engine::ui::Sprite> _iconDurability;
    engine::Color _equipBgColor;
    ItemPtr _item;
};

// The places on the body in a square of three by three. One of them is selected.
class EquipSlotsWidget : public engine::Component {
public:
    using EquipSlotType = Shared::Item::EquipSlotType;

    engine::Signal<EquipPlace> SlotClicked;

    EquipPlace SelectedSlot = EquipPlace::Main;

    EquipSlot* GetSlot(EquipPlace slot) const;  // null for none
    void SelectSlot(EquipSlotType preset, EquipPlace slot);
    void RefreshSlots(EquipSlotType preset);
    static bool IsAvailableSlot(EquipSlotType preset, EquipPlace slot);
    static EquipPlace GetValidateSlot(EquipSlotType preset, EquipPlace slot);  // or the first one that there is

    void OnCreate() override;

    REFLECTED_COMPONENT(EquipSlotsWidget)

private:
    engine::Ref<EquipSlot> _equipSlot;
    ListObjectPool<EquipSlot> _equipSlots;
};

// A tab for one of the equipments that the player can change between.
class EquipPresetTab : public SelectableWidget {
public:
    using EquipSlotType = Shared::Item::EquipSlotType;

    EquipSlotType Preset = EquipSlotType::Invalid;

    void Set(EquipSlotType preset, int number);
    void RefreshPreset();
    void ShowRemainTime();  // of one that the player has for some time only

    REFLECTED_COMPONENT(EquipPresetTab)

private:
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::SceneObject> _iconLock;
    engine::Ref<engine::ui::Sprite> _iconDurability;
    engine::Ref<engine::ui::Sprite> _remainBar;
};
