/*
 * Shows what is worn at each place of the body and the tabs for the equipments. EquipSlotsWidget
 * makes its cells once in OnCreate, and RefreshSlots then empties them all and fills them from the
 * preset that EquipSystem holds. A tap is passed on through SlotClicked and selects nothing by
 * itself: the owner answers with SelectSlot. Cells and tabs share ShowDurability for their warning
 * sign.
 */
#include "items/character/EquipSlotsWidget.h"

#include <vector>

#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/InventorySystem.h"
#include "items/ItemData.h"
#include "items/icons/ItemGradeViewer.h"
#include "items/icons/ItemIcon.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIExtension.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/IconMap.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/popups/WidgetTooltipControl.h"

REFLECT_COMPONENT(EquipSlot, SelectableWidget,
                  FIELDS(_iconSprite, _gradeViewer, _modifiedCountViewer, _background, _bgIconSprite, _iconDurability,
                         _equipBgColor),
                  CALLS())
REFLECT_COMPONENT(EquipSlotsWidget, engine::Component, FIELDS(_equipSlot), CALLS())
REFLECT_COMPONENT(EquipPresetTab, SelectableWidget, FIELDS(_textLabel, _iconLock, _iconDurability, _remainBar), CALLS())

using L10N::T;
using Logic::Item::DurabilityState;
using Shared::Item::EquipSlotType;

namespace {

// Serves as the number of rows too, as the grid is square.
constexpr int Columns = 3;
// The order decides which place GetValidateSlot falls back to: the first that the preset allows.
// Where a cell stands comes from the value of the enum instead.
constexpr EquipPlace Places[] = {EquipPlace::Precious, EquipPlace::Head,   EquipPlace::Main,  EquipPlace::Body,
                                 EquipPlace::Sub,      EquipPlace::Gloves, EquipPlace::Shoes, EquipPlace::Bag};

std::string KeyOf(EquipPlace slot) {
    return Utils::Extensions::ToSnakeCase(Utils::Enums<EquipPlace>::NameOf(slot));
}
}

// --- A place

void EquipSlot::ShowDurability(engine::ui::Sprite& sign, DurabilityState state) {
    // The sign is hidden for Good. Destroyed has a colour of its own, and every other state gets
    // the warning colour.
    sign.Object().SetActive(state != DurabilityState::Good);
    sign.SetColor(state == DurabilityState::Destroyed ? ItemIcon::DurabilityDestroyedColor
                                                      : ItemIcon::DurabilityWarningColor);
}

void EquipSlot::Set(EquipPlace slot) {
    Part = slot;
    // The background picture is found by the name of the place, so a new place needs an entry in
    // IconMap under its snake case name with "_bg" at the end.
    _bgIconSprite->SetSpriteName(IconMap::Get(engine::Concat(KeyOf(slot), "_bg")));
    SetItem(nullptr);
}

// Null empties the cell: the icon, grade and count give way to the picture of the place, and the
// durability sign goes as the state stays Good.
void EquipSlot::SetItem(const ItemPtr& item) {
    _item = item;
    _iconSprite->Object().SetActive(item != nullptr);
    _gradeViewer->Object().SetActive(item != nullptr);
    _modifiedCountViewer->Object().SetActive(item != nullptr);
    _bgIconSprite->Object().SetActive(!item);
    DurabilityState state = DurabilityState::Good;
    if (item) {
        constexpr int PipsPerRow = 5;
        _iconSprite->SetIcon(*item);
        _gradeViewer->Set(item.get(), 0.5f, true, PipsPerRow);
        _modifiedCountViewer->Set(item->ModifiedCount);
        float period;
        // On false, whatever was written to the state is dropped, and Good hides the sign.
        if (!item->GetDurabilityState(state, period))
            state = DurabilityState::Good;
    }
    ShowDurability(*_iconDurability, state);
    Refresh();
}

void EquipSlot::OnRefresh(State state) {
    SelectableWidget::OnRefresh(state);
    if (!_background)  // the scene ends
        return;
    constexpr engine::Color Clear{0, 0, 0, 0};
    // The colour depends on _item, so a change of item has to be followed by a refresh, as SetItem
    // does.
    _background->SetColor(_item ? _equipBgColor : Clear);
    Widget()->SetAlpha(Suppressed() ? 0.5f : 1);
}

// --- All places

void EquipSlotsWidget::OnCreate() {
    _equipSlots.SetBase(_equipSlot);
    _equipSlots.SetUseBase(true);
    _equipSlots.Init([this](EquipSlot& slot) {
        slot.Clicked.Add(*this, [this, &slot] {
            // Whether the cell can be touched is asked at the tap, since RefreshSlots changes it
            // after this handler is added.
            if (!slot.Suppressed())
                SlotClicked(slot.Part);
        });
    });
    const engine::ui::Widget& own = *Object().Get<engine::ui::Widget>();
    const int width = own.Width() / Columns, height = own.Height() / Columns;
    _equipSlots.BeginLoad();
    for (const EquipPlace place : Places) {
        EquipSlot& slot = *_equipSlots.GetNext();
        const int index = static_cast<int>(place);
        slot.Set(place);
        slot.Object().Name = Utils::Enums<EquipPlace>::NameOf(place);
        slot.Widget()->SetDimensions(width, height);
        // The value of the enum gives column and row, counted from the top left, with the middle
        // cell at zero. Index 5 is column 2, row 1, and so lies one width to the right at height
        // 0. Index 0 lies one width to the left and one height up.
        slot.Place().SetLocalPosition({width * (index % Columns - 1), height * (1 - index / Columns), 0});
        UIUtility::UpdateAnchors(&slot.Object());
    }
    _equipSlots.EndLoad();
}

EquipSlot* EquipSlotsWidget::GetSlot(EquipPlace slot) const {
    // No cell has Invalid as its part once OnCreate has run, so asking for Invalid gives null, and
    // callers must check.
    for (EquipSlot* each : _equipSlots)
        if (each->Part == slot)
            return each;
    return nullptr;
}

// A costume has only a head and a body. Other presets take every place but Invalid.
bool EquipSlotsWidget::IsAvailableSlot(EquipSlotType preset, EquipPlace slot) {
    return preset == EquipSlotType::Avatar ? slot == EquipPlace::Head || slot == EquipPlace::Body
                                           : slot != EquipPlace::Invalid;
}

EquipPlace EquipSlotsWidget::GetValidateSlot(EquipSlotType preset, EquipPlace slot) {
    // A place that the preset allows is kept. Main under Avatar becomes Head, the first in Places
    // that a costume has, and Invalid under another preset becomes Precious.
    if (IsAvailableSlot(preset, slot))
        return slot;
    for (const EquipPlace each : Places)
        if (IsAvailableSlot(preset, each))
            return each;
    return EquipPlace::Invalid;
}

void EquipSlotsWidget::SelectSlot(EquipSlotType preset, EquipPlace slot) {
    // A place without a cell leaves the old selection alone. Otherwise the place may still be
    // changed to one that the preset allows, so callers should read SelectedSlot afterwards.
    if (!GetSlot(slot))
        return;
    SelectedSlot = GetValidateSlot(preset, slot);
    for (EquipSlot* each : _equipSlots)
        each->SetSelected(each->Part == SelectedSlot);
}

// What fills two places stands in both, but only the first can be touched.
void EquipSlotsWidget::RefreshSlots(EquipSlotType preset) {
    // All cells are emptied first because SlotItems is only walked for what it names: a place that
    // lost its item would keep the old icon. Without a preset they stay empty.
    for (EquipSlot* slot : _equipSlots) {
        slot->SetSuppressed(false);
        slot->SetItem(nullptr);
        slot->Object().SetActive(IsAvailableSlot(preset, slot->Part));
    }
    const EquipSystem::EquipPreset* worn = EquipSystem::Instance().GetEquipPreset(preset);
    if (!worn)
        return;
    for (const auto& [name, id] : worn->SlotItems) {
        const Logic::Item::ItemPtr item = InventorySystem::Instance().FindItem(id);
        // Most names stand for one place. The names "both" and "hoody" replace this list with two,
        // and the one that stays touchable comes first.
        std::vector<EquipPlace> places{Utils::Extensions::ToEnum(name, EquipPlace::Precious)};
        if (name == "both")
            places = {EquipPlace::Main, EquipPlace::Sub};
        else if (name == "hoody")
            places = {EquipPlace::Body, EquipPlace::Head};
        for (const EquipPlace place : places) {
            EquipSlot* slot = GetSlot(place);
            if (!slot)
                continue;
            // With "both", Main stays free and Sub is suppressed; with "hoody", Body stays free
            // and Head is suppressed. If the inventory does not have the item, neither is
            // suppressed and both stay empty.
            slot->SetSuppressed(item && place != places.front());
            slot->SetItem(item);
        }
    }
}

// --- A tab

void EquipPresetTab::Set(EquipSlotType preset, int number) {
    Preset = preset;
    _textLabel->SetText(engine::Concat(number));
    RefreshPreset();
}

void EquipPresetTab::RefreshPreset() {
    const auto& equips = EquipSystem::Instance();
    const bool isLocked = equips.IsLockedPreset(Preset);
    _textLabel->Object().SetActive(!isLocked);
    _iconLock->SetActive(isLocked);
    EquipSlot::ShowDurability(*_iconDurability, equips.GetDurabilityState(Preset));
    const float remains = equips.GetPresetRemainRatio(Preset);
    // A negative ratio hides the bar, while 0 still shows it, but empty.
    _remainBar->Object().SetActive(remains >= 0);
    _remainBar->SetFillAmount(remains);
}

void EquipPresetTab::ShowRemainTime() {
    const double seconds = EquipSystem::Instance().GetPresetRemainTime(Preset);
    // With no time left to tell, no tooltip comes up, so OnPresetTab can call this for any tab.
    if (seconds <= 0)
        return;
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    tooltip->Set(
        {}, UIExtension::ToEncodedColor(T::_("{0} 남음", L10N::TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec")),
                                        PresetColor::UIYellow));
    tooltip->Sign = 1;
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Show(*Widget());
}
