/*
 * Opens the bag window in the mode that fits what the player turned to and reports news about his
 * items and money. An interaction first tells InventorySystem which inventory to track, then the
 * window opens and its InventoryContainer reads that inventory. While the window is open it
 * watches for the tracked building to disappear, and closing resets the tracking. News about
 * gains, expired items and started uses is handled whether the window is open or not.
 */
#include "items/InventoryGroup.h"

#include <functional>

#include "buildings/Artifact.h"
#include "engine/objects/ReflectComponent.h"
#include "entities/ObjectManager.h"
#include "hud/gains/IndicatorGroup.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventoryContainer.h"
#include "items/InventoryFilterPopup.h"
#include "items/InventoryMenuBar.h"
#include "items/InventorySystem.h"
#include "items/LockQuestion.h"
#include "items/PopupItemSelector.h"
#include "items/WarehouseTabs.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/items/ItemLoss.h"
#include "messages/world/Timer.h"
#include "pets/VehiclePet.h"
#include "player/PlayerBehavior.h"
#include "player/riding/Driver.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "timers/gauges/IconProgressGauge.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"

REFLECT(InventoryGroup::CurrencyEffect, Particle, Bone)
REFLECT_COMPONENT(InventoryGroup, InventoryWindow,
                  FIELDS(_titleWidget, _inventorySizeContainer, _inventory, _areas, _currencyParticle), CALLS())

using InteractionData::Interaction;
using L10N::T;
using Logic::Item::Inventory;

namespace {
template <class... Popups>
void HidePopups() {
    // The pack expansion below calls this once for each popup type, with null for one that is not
    // found.
    const auto hide = [](TooltipBase* popup) {
        if (popup)
            popup->Hide();
    };
    if (PopupGroup* popups = UIManager::Popup())
        (hide(popups->FindTooltip<Popups>()), ...);
}
}

void InventoryGroup::OnFirstFrame() {
    _titleWidget->SetTitle(T::_("가방"));
    _titleWidget->SetTitleNext(*_inventorySizeContainer, engine::Vec2(24, 0));
    _inventorySizeContainer->SetActive(true);  // it goes with the title from now on
    OnOpenSucceed.Add(*this, [this] {
        UpdateAreas();
        // The queue is emptied as it is read, so items that expired during loading are told once,
        // at the first opening after it.
        TellExpiredItems(std::exchange(_expiredItems, {}));
        if (auto* objects = ObjectManager::Exist() ? ObjectManager::Instance() : nullptr)
            objects->BuildingDisappeared.Add(*this, [this](const Messages::DisappearEntity& gone) {
                if (gone.EntityId == InventorySystem::Instance().TrackingInventory().OwnerId)
                    Close();  // somebody has taken the chest down
            });
    });
    // Undoes what opening set up. The popups go too, since they act on the window that has just
    // closed. The reset matters because InventoryContainer shows a tracked inventory for as long
    // as it has an owner.
    OnCloseSucceed.Add(*this, [this] {
        if (auto* objects = ObjectManager::Exist() ? ObjectManager::Instance() : nullptr)
            objects->BuildingDisappeared.Remove(*this);
        HidePopups<InventoryFilterPopup, WarehouseTabSelector, WarehouseTabConfig>();
        InventorySystem::Instance().TrackingInventory().Reset();
    });
    // These are subscribed once and not per opening, so news arrives with the bag closed as well.
    auto& inventories = InventorySystem::Instance();
    inventories.BalanceChanged.Add(*this, &InventoryGroup::OnBalanceChanged);
    inventories.UseItemStarted.Add(*this, &InventoryGroup::OnUseItemStarted);
    inventories.PlayerItemExpired.Add(*this, &InventoryGroup::OnItemExpired);
    RegisterVerbs();
}

void InventoryGroup::RegisterVerbs() {
    auto& interactions = InteractionSystem::Instance();
    const auto add = [&](Interaction verb, auto open) {
        // The handler holds a Ref instead of a bare this and checks it, because InteractionSystem
        // may call it after the window is gone. std::invoke lets the same helper take lambdas and
        // member functions.
        interactions.AddInteractionHandler(
            verb, [self = engine::Ref<InventoryGroup>(this), open](const InteractionObject& target) {
                if (self)
                    std::invoke(open, *self, target);
            });
    };
    add(Interaction::SetReviveReward, [](InventoryGroup& group, const InteractionObject&) { group.OpenDeadMode(); });
    add(Interaction::OpenPetInven,
        [](InventoryGroup& group, const InteractionObject& target) { group.OpenPetInventory(target.EntityId); });
    add(Interaction::Feeding,
        [](InventoryGroup&, const InteractionObject& target) { OpenPetFeedingPopup(target.EntityId); });
    // The three verbs open the same view and differ in the broken flag. The verb is captured by
    // value, as the loop variable does not outlive its round.
    for (const Interaction verb : {Interaction::Inventory, Interaction::Trough, Interaction::BrokenInventory})
        add(verb, [verb](InventoryGroup& group, const InteractionObject& target) {
            group.OpenArtifactInventory(target, verb == Interaction::BrokenInventory);
        });
    add(Interaction::UseWarehouse, &InventoryGroup::OpenWarehouseInventory);
}

// --- Opening

void InventoryGroup::Open(InventoryMode mode) {
    // Set before opening: the container keeps the mode while inactive and applies it when it is
    // enabled.
    _inventory->SetInventoryMode(mode);
    UIBase::Open();
}

void InventoryGroup::Open() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const Driver* driver = player ? player->Driver() : nullptr;
    // A player riding a vehicle pet gets its inventory as a second tab. The mode stays Normal, so
    // the view still begins with the bag.
    if (driver && driver->IsRidingKindOf<VehiclePet>())
        InventorySystem::Instance().SetReinsInventory(driver->Vehicle()->EntityId());
    Open(InventoryMode::Normal);
}

void InventoryGroup::OpenArtifactInventory(const InteractionObject& building, bool isBroken) {
    // The cast gives null for a building that is no Artifact. It then has no storable tags, which
    // the container takes as accepting anything.
    const auto* artifact = dynamic_cast<const Artifact*>(building.ImmovableTarget());
    const auto state = artifact ? artifact->ArtifactState.Inventory : std::nullopt;
    // Must come before Open, because the container reads the tracked inventory as soon as it is
    // enabled.
    InventorySystem::Instance().SetArtifactInventory(building.EntityId, building.Tile, isBroken,
                                                     state ? state->StorableTags : std::vector<std::string>());
    Open(InventoryMode::Exchange);
}

void InventoryGroup::OpenWarehouseInventory(const InteractionObject& building) {
    InventorySystem::Instance().SetWarehouseInventory(building.EntityId, building.Tile);
    Open(InventoryMode::Exchange);
}

// Tracks the pet in the same way as Open does for a ride, but in Exchange mode.
void InventoryGroup::OpenPetInventory(const std::string& id) {
    InventorySystem::Instance().SetReinsInventory(id);
    Open(InventoryMode::Exchange);
}

void InventoryGroup::OpenDeadMode() {
    // Dead is not Normal, so the container starts with multiselection and several items can be
    // offered as the reward.
    Open(InventoryMode::Dead);
    UIManager::MessageBox()->Show(T::_("도움을 요청하며 제시할 보상을 골라주십시오."), MessageBox::OnOk());
}

void InventoryGroup::OpenAndSelectItem(std::string_view item) {
    const std::string wanted(item);  // whoever owns the text may forget it when the bag opens
    // Opened without naming a mode, so the container uses Normal, to which it returned when it was
    // last disabled. The item is selected afterwards, because enabling applies the selection mode
    // and that can clear the selection.
    UIBase::Open();
    _inventory->List().SelectItem(wanted, true, true);
}

void InventoryGroup::OpenEatFoodPopup() {
    auto* selector = UIManager::Popup() ? UIManager::Popup()->Tooltip<PopupItemSelector>() : nullptr;
    if (!selector)
        return;
    selector->Title(T::_("음식 먹기"))
        .Filter([](const Logic::Item::ItemData& item) { return item.HasTag("eatable") || item.HasTag("drinkable"); })
        .OnConfirmed([](const Logic::Item::ItemPtr& food) {
            // The choice may be confirmed with no food. Otherwise the inner lambda holds the item
            // itself, so it lives until the question about a locked item is answered.
            if (food)
                LockQuestion::ShowLockConfirm(*food, [food] { InventorySystem::Instance().UseItem(food); });
        })
        .Show();
}

bool InventoryGroup::TryClose() {
    // The container is asked first. If it merely left multiselection it returns false, and the
    // window stays open without UIBase::TryClose being called.
    return _inventory->OnClose() && UIBase::TryClose();
}

void InventoryGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    // A closed window needs no layout now, since OnOpenSucceed does it with the size that holds
    // then.
    if (IsOpened())
        UpdateAreas();
}

void InventoryGroup::UpdateAreas() {
    _areas->UpdateLayout();
    UIUtility::UpdateAnchors(&_areas->Object());
}

ItemIcon* InventoryGroup::FindItem(std::string_view id) const {
    return _inventory->List().FindIcon(id);
}

engine::SceneObject* InventoryGroup::GetUseButtonTransform() const {
    return &_inventory->Buttons().GetUseButton()->Object();
}

// --- News

void InventoryGroup::OnBalanceChanged(Shared::Economy::Currency currency, std::int64_t, std::int64_t delta) {
    auto* gains = UIManager::FindScript<UI::Alarm::IndicatorGroup>();
    // Losses pass without a notice; only a positive change is shown.
    if (delta > 0 && gains)
        gains->Show(Inventory::GetIcon(currency), Inventory::CurrencyFormat(delta));
    // The currency's number is the index into _currencyParticle. As size_t, a negative value would
    // become huge and fail the bounds test like one that is too large. An entry with an empty path
    // has no effect to play.
    const auto kind = static_cast<std::size_t>(currency);
    if (delta > 0 && kind < _currencyParticle.size() && PlayerBehavior::LocalPlayer)
        if (const auto& [particle, bone] = _currencyParticle[kind]; !particle.Path.empty())
            PlayerBehavior::LocalPlayer->EmitParticle(particle, bone, false);
}

void InventoryGroup::OnItemExpired(const Messages::ItemExpired& message) {
    std::vector<std::string> names;
    for (const auto& [id, name] : message.ItemNames)
        names.push_back(name);
    // Behind the loading curtain the names are collected, also over several messages, and told
    // when the window next opens.
    if (UIManager::IsLoadingCurtain())
        _expiredItems.insert(_expiredItems.end(), names.begin(), names.end());
    else
        TellExpiredItems(names);
}

// One message covers them all: with 3 names it gives the first and the number 2 for the others. An
// empty list says nothing, which is the usual case on opening.
void InventoryGroup::TellExpiredItems(const std::vector<std::string>& names) {
    if (names.size() == 1)
        UIManager::SystemMsg(T::_("<em>{0}</em>{0:-이} 파괴되었습니다.", names.front()), 4);
    else if (!names.empty())
        UIManager::SystemMsg(
            T::_("<em>{0}</em> 외 <em>{1}</em>개의 아이템이 파괴되었습니다.", names.front(), names.size() - 1), 4);
}

void InventoryGroup::OnUseItemStarted(const Logic::Item::ItemPtr& item, const Messages::StartTimer& message) {
    const float duration = message.Time + message.AdditionalTime;
    // The gauge starts at the share that has already passed: with Time 4, AdditionalTime 1 and
    // Current 2 it is 2 / 5 = 0.4. A duration of 0 gives 0 instead of a division by zero.
    const auto timer = std::make_shared<TimerData::Timer>(message.EntityId, message.Subject, duration,
                                                          duration > 0 ? message.Current / duration : 0,
                                                          TimerData::InterruptCondition::All);
    // Play may give no gauge, and then there is nothing to put the item's icon on.
    if (auto* gauge = TimerSystem::Play<IconProgressGauge>(timer))
        gauge->SetIcon(item->Icon, item->Colors);
}
