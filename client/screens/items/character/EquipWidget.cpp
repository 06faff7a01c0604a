/*
 * Lets the player choose an equipment or costume, a place and an item, and sends the change to
 * EquipSystem. The choice runs downwards: SelectEquipPreset redraws the slots and calls
 * SelectSlot, which filters the item list by the place and then sets the button. Requests are
 * answered later, through a callback or EquipmentsUpdated, and until then the button or the whole
 * pane shows a loading ring. _selectedEquipPreset, the selected slot and LastSelected are the
 * state that all refreshes read, so they must be set before a refresh is called.
 */
#include "items/character/EquipWidget.h"

#include "core/Enums.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/text/LetterCase.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "items/InventorySystem.h"
#include "items/character/CharacterInfoGroup.h"
#include "items/character/EquipSlotsWidget.h"
#include "items/icons/ItemList.h"
#include "items/info/ItemInfoPopup.h"
#include "market/shop/ShopGroup.h"
#include "market/shop/ShopTabs.h"
#include "menus/MenuSystem.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "progression/StatisticsSystem.h"
#include "progression/Title.h"
#include "text/T.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(EquipWidget, engine::Component,
                  FIELDS(_tabForEquipPreset, _tabForAvatarEquip, _equipPane, _equipPresetTabs, _equipPresetTab,
                         _titleSelector, _titleLabel, _equipSlotWidget, _infoAvatarEquip, _infoLockedPreset, _buyButton,
                         _equipButton, _itemList, _emptyItemList),
                  CALLS())

using L10N::T;
using Logic::Item::ItemData;
using MenuType = MenuSystem::MenuType;

void EquipWidget::OnFirstFrame() {
    _tabForEquipPreset->Clicked.Add(*this, [this] {
        // Acts only when coming from the costume. Otherwise a tap would throw the player back from
        // a locked equipment he is looking at to the current one.
        if (_selectedEquipPreset == EquipSlotType::Avatar)
            SelectEquipPreset(EquipSystem::Instance().CurrentEquipPreset);
    });
    _tabForAvatarEquip->Clicked.Add(*this, [this] {
        if (_selectedEquipPreset != EquipSlotType::Avatar)
            SelectEquipPreset(EquipSlotType::Avatar);
    });
    engine::ui::EventListener::Get(*_titleSelector).Clicked.Add(*this, [this](engine::SceneObject*) { OpenTitles(); });
    _buyButton->Clicked.Add(*this, [this] {
        using UI::Shop::ShopGroup;
        // The shop's key is built from the name of the enum in lower case, so Avatar would give
        // "equip_avatar_store". Renaming a value of the enum changes the key.
        const std::string preset(Utils::Enums<EquipSlotType>::NameOf(_selectedEquipPreset));
        if (auto* shop = UIManager::FindScript<ShopGroup>())
            shop->Open(UI::Shop::TabType::Package, engine::Concat("equip_", engine::ToLowerAscii(preset), "_store"));
    });
    _equipButton->Clicked.Add(*this, &EquipWidget::ToggleEquipLastSelectedItem);
    _equipSlotWidget->SlotClicked.Add(*this, &EquipWidget::SelectSlot);
    _itemList->FixedIconSize = true;
    _itemList->EquipmentsSelectable = true;
    _itemList->SetSelectableCount(1);
    _itemList->OnUpdateSelectItem.Add(*this, &EquipWidget::OnUpdateSelectItem);
}

void EquipWidget::OnEnable() {
    // The tabs are made the first time the widget is enabled and kept after that. Without this
    // check each opening would add the handlers and labels again.
    if (_tabs.Count() == 0) {
        _tabs.SetBase(_equipPresetTab);
        _tabs.SetUseBase(true);
        _tabs.Init([this](EquipPresetTab& tab) { tab.Clicked.Add(*this, [this, &tab] { OnPresetTab(tab); }); });
        _tabs.BeginLoad();
        for (const EquipSlotType preset : EquipSystem::EnumerateEquipPresetTypes(false))
            _tabs.GetNext()->Set(preset, static_cast<int>(preset));
        _tabs.EndLoad();
        _tabs.Reposition({1, 0, 0}, 6);
    }
    // Slots and button both depend on what is worn. The item list has its own event from the
    // inventory below.
    EquipSystem::Instance().EquipmentsUpdated.Add(*this, [this] {
        RefreshEquipSlotContainer();
        RefreshEquipButton();
    });
    InventorySystem::Instance().PlayerInventoryUpdated.Add(*this, &EquipWidget::RefreshItemList);
    // Clears a wait that was still open when the widget was last hidden, as it would keep the
    // slots and the list away.
    SetWaiting(false);
    _buyButton->Object().SetActive(MenuSystem::Instance().IsEnabled(MenuType::Shop));
    _equipChanged = false;
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        SetTitle(player->Title._Title);
    SelectEquipPreset(EquipSystem::Instance().CurrentEquipPreset);
}

void EquipWidget::OnDisable() {
    // When the scene closes, the systems and the player's motions are left alone.
    if (KSingletonHelper::IsSceneClosing)
        return;
    EquipSystem::Instance().EquipmentsUpdated.Remove(*this);
    InventorySystem::Instance().PlayerInventoryUpdated.Remove(*this);
    auto* motions = PlayerController::MotionUpdater();
    // The exchange comes first, so the flag is cleared even if there is no motion updater. The
    // dressing motion plays once on closing, and only if a change was asked for since the widget
    // was shown.
    if (std::exchange(_equipChanged, false) && motions)
        motions->Motion("Avatar_Dress");
}

// --- Which equipment

EquipPlace EquipWidget::SelectedSlot() const {
    return _equipSlotWidget->SelectedSlot;
}

bool EquipWidget::UsableEquipPresetSelected() const {
    // The list and the button need all of this: a preset, a place, no change under way and no
    // lock.
    return _selectedEquipPreset != EquipSlotType::Invalid && SelectedSlot() != EquipPlace::Invalid &&
           !_waitForChangingPreset && !EquipSystem::Instance().IsLockedPreset(_selectedEquipPreset);
}

void EquipWidget::SelectEquipPreset(EquipSlotType preset) {
    // Set before anything else, since the refreshes below read it. This only changes what is
    // looked at; ChangePreset is what asks EquipSystem to switch.
    _selectedEquipPreset = preset;
    const bool isAvatar = preset == EquipSlotType::Avatar;
    for (EquipPresetTab* tab : _tabs)
        tab->SetSelected(tab->Preset == preset);
    _tabForEquipPreset->SetSelected(!isAvatar);
    _tabForAvatarEquip->SetSelected(isAvatar);
    RefreshEquipSlotContainer();
    // Selecting the same slot again is not idle: it fits the place to the new preset, so Main
    // becomes Head for the costume, and it filters the list anew.
    SelectSlot(SelectedSlot());
}

void EquipWidget::OnPresetTab(EquipPresetTab& tab) {
    // The time left is shown on every tap, also on the tab that is already selected.
    tab.ShowRemainTime();
    if (!tab.Selected())
        ChangePreset(tab.Preset);
}

// The player sees nothing of it until the server has agreed.
void EquipWidget::ChangePreset(EquipSlotType preset) {
    // A locked equipment is not asked for, but it is still selected below, so that the player sees
    // the notice about the lock and can buy it.
    if (!EquipSystem::Instance().IsLockedPreset(preset)) {
        SetWaiting(true);
        EquipSystem::Instance().ChangePreset(preset, [self = engine::Ref<EquipWidget>(this)] {
            // The answer may come after the widget is gone, so the callback holds a Ref and checks
            // it before use.
            if (!self)
                return;
            const auto* title = StatisticsSystem::Instance().GetTitle(EquipSystem::Instance().GetCurrentTitleId());
            self->SetTitle(title ? title->Name() : std::string());
            // The wait has to end before the refreshes, because they read the flag and would
            // otherwise keep the slots and the list hidden.
            self->SetWaiting(false);
            self->RefreshEquipSlotContainer();
            self->RefreshItemList();
            self->RefreshEquipButton();
        });
    }
    SelectEquipPreset(preset);
}

void EquipWidget::SetWaiting(bool isWaiting) {
    // The flag is set before the ring is looked for, so that the wait counts even where no ring
    // can be shown.
    _waitForChangingPreset = isWaiting;
    auto* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr;
    if (!ring)
        return;
    if (isWaiting) {
        ring->AttachToWidget(*_equipPane);
        ring->ShowInstantly();
    } else {
        ring->DetachFromWidget(*_equipPane);
    }
}

void EquipWidget::RefreshEquipSlotContainer() {
    // A costume shows the slots and its own notice. An equipment shows its tabs, and with them the
    // slots and title if it can be used, the lock notice if it is locked, or nothing more while a
    // change is awaited. Invalid hides all of them.
    const bool isAvatar = _selectedEquipPreset == EquipSlotType::Avatar;
    const bool isPreset = !isAvatar && _selectedEquipPreset != EquipSlotType::Invalid;
    const bool isLocked = isPreset && EquipSystem::Instance().IsLockedPreset(_selectedEquipPreset);
    const bool isUsable = isPreset && !isLocked && !_waitForChangingPreset;
    _equipPresetTabs->SetActive(isPreset);
    _titleSelector->SetActive(isUsable);
    _equipSlotWidget->Object().SetActive(isAvatar || isUsable);
    _infoAvatarEquip->SetActive(isAvatar);
    _infoLockedPreset->SetActive(isLocked);
    if (isPreset)
        for (EquipPresetTab* tab : _tabs)
            tab->RefreshPreset();
    if (isAvatar || isUsable)
        _equipSlotWidget->RefreshSlots(_selectedEquipPreset);
}

// --- What goes where

void EquipWidget::SelectSlot(EquipPlace slot) {
    // The slot goes first, because the list is filtered by it. The item picked for the old place
    // is dropped before the button is set, so that the button speaks of what the new place holds.
    _equipSlotWidget->SelectSlot(_selectedEquipPreset, slot);
    RefreshItemList();
    LastSelected = nullptr;
    RefreshEquipButton();
}

bool EquipWidget::IsForSelectedSlot(const ItemData& item) const {
    const bool isAvatar = _selectedEquipPreset == EquipSlotType::Avatar;
    // Costume parts and ordinary equipment never mix: the tag has to agree with the chosen kind.
    if (item.HasTag(EquipSystem::AttrForAvatarEquip) != isAvatar)
        return false;
    const EquipPlace slot = SelectedSlot();
    const std::string name = Utils::Extensions::ToSnakeCase(Utils::Enums<EquipPlace>::NameOf(slot));
    // Things that fill two places are listed under Main or Body only, the same places that stay
    // touchable in RefreshSlots. Something for "both" is thus not offered under Sub.
    return item.HasAttribute("slot", name) || (slot == EquipPlace::Main && item.HasAttribute("slot", "both")) ||
           (slot == EquipPlace::Body && item.HasAttribute("slot", "hoody"));
}

void EquipWidget::RefreshItemList() {
    // Leaves before the filter runs, so IsForSelectedSlot is not asked here about a preset or
    // place that is Invalid.
    if (!UsableEquipPresetSelected())
        return _itemList->Object().SetActive(false);
    _itemList->DeselectAllItems(false);
    _itemList->SetItemList({.List = &InventorySystem::Instance().PlayerItemList(),
                            .Predicate = [this](const ItemData& item) { return IsForSelectedSlot(item); }});
    const bool isEmpty = _itemList->UsableCount() == 0;
    _emptyItemList->SetActive(isEmpty);
    _itemList->Object().SetActive(!isEmpty);
    _itemList->Reposition(false, true);
}

void EquipWidget::RefreshEquipButton() {
    _equipButton->ShowLoadingRing(false);
    const EquipSlot* slot = _equipSlotWidget->GetSlot(SelectedSlot());
    // A picked item decides by itself whether the button takes off or puts on. With none picked it
    // is the item in the slot that counts.
    const bool isWorn = LastSelected ? LastSelected->IsEquipments : slot && slot->Item();
    const bool isUsable = UsableEquipPresetSelected();
    _equipButton->SetText(isUsable && isWorn ? T::_("해제") : T::_("장착"));
    // With nothing picked the button works only for a worn item in a slot that can be touched. The
    // slot is not null where it is read, since without a pick isWorn is true only if there is one.
    _equipButton->SetSuppressed(!isUsable || (!LastSelected && (!isWorn || slot->Suppressed())));
}

void EquipWidget::ToggleEquipLastSelectedItem() {
    if ((Selectable::Current && Selectable::Current->Suppressed()) || SelectedSlot() == EquipPlace::Invalid)
        return;
    // Null stands for taking off: either nothing is picked, or the picked item is already worn.
    // The copy is taken before LastSelected is cleared below.
    const ItemPtr item = LastSelected && !LastSelected->IsEquipments ? LastSelected : nullptr;
    EquipSystem::Instance().EquipItem(_selectedEquipPreset,
                                      Utils::Extensions::ToSnakeCase(Utils::Enums<EquipPlace>::NameOf(SelectedSlot())),
                                      item, [self = engine::Ref<EquipWidget>(this)] {
                                          if (self)
                                              self->RefreshEquipButton();
                                      });
    _itemList->DeselectAllItems(false);
    _equipChanged = true;
    LastSelected = nullptr;
    // Suppressed until an answer or EquipmentsUpdated calls RefreshEquipButton, so that a second
    // tap does not send the request twice.
    _equipButton->SetSuppressed(true);
    _equipButton->ShowLoadingRing(true);
}

// A second tap on something puts it on.
void EquipWidget::OnUpdateSelectItem() {
    const ItemPtr selected = _itemList->LastSelectedItem();
    if (!selected) {
        // Tapping the picked item again empties the selection of the list, but LastSelected still
        // holds the item, and that is what the toggle works on. If it is worn already, it is taken
        // off.
        if (LastSelected)
            ToggleEquipLastSelectedItem();
        return;
    }
    LastSelected = selected;
    RefreshEquipButton();
    auto* info = UIManager::Popup()->Tooltip<ItemInfoPopup>();
    if (!info)
        return;
    constexpr float Long = 60;
    info->Set(selected);
    info->Sign = -1;
    info->Show(_titleSelector, engine::Vec2(0), Long);  // beside the list
    info->HideArrow();
}

// --- His title

void EquipWidget::SetTitle(std::string_view title) {
    // An empty title means none and is shown as a pale white text instead of the yellow one.
    _titleLabel->SetText(title.empty() ? T::_("칭호 없음") : title);
    _titleLabel->SetColor(title.empty() ? engine::Color{1, 1, 1, 0.5f} : PresetColor::UIYellow);
}

void EquipWidget::OpenTitles() {
    CharacterInfoGroup::ShowTitleSelector([self = engine::Ref<EquipWidget>(this)](const std::string& id) {
        StatisticsSystem::Instance().SelectTitle(id);
        const auto* title = StatisticsSystem::Instance().GetTitle(id);
        // The title is chosen even if this widget is gone by then. Only the label needs it alive.
        if (self)
            self->SetTitle(title ? title->Name() : std::string());
    });
}

// --- For the guide

engine::SceneObject* EquipWidget::GetSlotTransform(EquipPlace slot) const {
    const EquipSlot* cell = _equipSlotWidget->GetSlot(slot);
    return cell ? &cell->Object() : nullptr;
}

engine::SceneObject* EquipWidget::GetItemTransform(const Logic::Item::IItemEvaluator* evaluator) const {
    // Gives null when the list has no icon that fits, so the guide has to be ready for that.
    const ItemIcon* icon = _itemList->FindIcon(evaluator);
    return icon ? &icon->Object() : nullptr;
}

engine::SceneObject* EquipWidget::GetEquipButtonTransform() const {
    return &_equipButton->Object();
}
