/*
 * Keeps the client's copy of the player's bag, wallet and one other container in step with the
 * server's messages. A full bag snapshot goes through a mark, refill and drop pass, while an
 * update adds, removes and reorders single items; both refill the ItemData objects already in the
 * bag, so pointers held elsewhere see the new values. The locked and protected ids are stored
 * apart from the items and turned into a safe level whenever an item arrives or a set is replaced
 * or extended. Signals are raised once the data is in place, so listeners can read the new state
 * straight from here.
 */
#include "items/InventorySystem.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/log/Guarded.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Commodities.h"
#include "gamedata/Constants.h"
#include "gamedata/InteractionVerbs.h"
#include "input/InputSystem.h"
#include "items/EquipSystem.h"
#include "items/InventoryWindow.h"
#include "items/ItemEvaluator.h"
#include "items/ItemUtil.h"
#include "items/WalletExtension.h"
#include "messages/items/Craft.h"
#include "messages/items/Inventory.h"
#include "messages/items/ItemLoss.h"
#include "messages/items/ItemUse.h"
#include "messages/items/Warehouse.h"
#include "messages/items/WarehouseSections.h"
#include "net/Connections.h"
#include "player/PlayerController.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/movement/LocalMotionUpdater.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "timers/gauges/IconProgressGauge.h"
#include "ui/UIManager.h"
#include "uikit/IconMap.h"
#include "uikit/MessageBox.h"

using InteractionData::Interaction;
using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::OrTagFilter;
using Logic::Item::SafeLevel;
using Logic::Item::Util;

namespace {

// Becomes the CategoryCapacity of a warehouse, that is, how many sections it may have; its
// Capacity is the size of a single section.
constexpr int MostSections = 10;

// What a snapshot did not bring is gone.
void DropInvalid(Logic::Item::ItemDataList& items) {
    std::erase_if(items, [](const auto& item) { return !item->Valid; });
}

// Ids that match no item are ignored, and an empty list removes nothing. Other holders of an
// ItemPtr keep the object alive after it has left the list.
void Drop(Logic::Item::ItemDataList& items, const std::vector<std::string>& ids) {
    std::erase_if(items, [&](const auto& item) { return std::ranges::count(ids, item->Id) > 0; });
}
}

// Both are defined here and not in the header, because the header only forward declares
// PredictTimer and the unique_ptr members need the complete type to destroy it.
InventorySystem::InventorySystem() = default;
InventorySystem::~InventorySystem() = default;

void InventorySystem::OnCreate() {
    auto& server = Connections::Frontend();
    server.On<Messages::Inventory>(*this, &InventorySystem::OnInventory);
    // A pet's inventory arrives wrapped in a message of its own. It counts only while that pet is
    // the container being looked into, so a late answer for an earlier one is dropped.
    server.On<Messages::PetInventory>(*this, [this](const Messages::PetInventory& message) {
        if (message.Inven.EntityId == _trackingInventory.OwnerId)
            OnTrackingInventory(message.Inven);
    });
    server.On<Messages::InventoryUpdated>(*this, &InventorySystem::OnInventoryUpdated);
    server.On<Messages::InventoryInfos>(*this, [this](const Messages::InventoryInfos& message) {
        if (message.EntityId != Session::PlayerId)
            return;
        ApplyInfos(message);
        PlayerInventoryChanged();
    });
    server.On<Messages::InventoryItems>(*this, [this](const Messages::InventoryItems& message) {
        if (message.EntityId != Session::PlayerId)
            return;
        ApplyItems(message.Items);
        PlayerInventoryChanged();
    });
    server.On<Messages::ProtectedItems>(*this, [this](const Messages::ProtectedItems& message) {
        // This message replaces the whole set, whereas OnInventoryUpdated only adds to it. Items
        // that lost their protection must be levelled again too, hence the loop over the whole
        // bag.
        _protectedItems = {message.ItemIds.begin(), message.ItemIds.end()};
        for (const ItemPtr& item : _playerInventory.Items)
            SetSafeLevel(*item);
    });
    server.On<Messages::WalletUpdated>(*this, [this](const Messages::WalletUpdated& message) {
        if (message.EntityId != Session::PlayerId)
            return;
        ApplyWallet(message.Wallet);
        PlayerInventoryChanged();
    });
    server.On<Messages::Warehouse>(*this, &InventorySystem::OnWarehouse);
    server.On<Messages::WarehouseUpdated>(*this, &InventorySystem::OnWarehouseUpdated);
    server.On<Messages::SectionUpdated>(*this, &InventorySystem::OnSectionUpdated);
    server.On<Messages::ItemExpired>(*this, &InventorySystem::OnItemExpired);
    server.On<Messages::ItemUsed>(*this, &InventorySystem::OnItemUsed);
    server.On<Messages::AskEatFoodOverrideStatusEffect>(*this, &InventorySystem::OnAskEatFood);
    // The timers take the player's id when they are made, so they are made again whenever the main
    // scene has loaded; assigning the new ones destroys the old.
    Session::MainSceneLoaded.Add(*this, &InventorySystem::MakeWaterTimers);
}

void InventorySystem::OnFirstFrame() {
    // The arguments of the signal do not matter here: the start of any item use halts the player,
    // provided that a controller exists at that moment.
    UseItemStarted.Add(*this, [](auto&&...) {
        if (PlayerController::HasInstance())
            PlayerController::Instance()->StopMove();
    });
    // One command both opens and closes the window. While the UI has no such window, the command
    // does nothing.
    InputSystem::Instance().On(InputCommand::Inventory, *this, [] {
        if (auto* inventory = UIManager::FindScript<InventoryWindow>())
            inventory->IsOpened() ? inventory->Close() : inventory->Open();
    });
}

// --- What the server says

void InventorySystem::OnInventory(const Messages::Inventory& message) {
    if (message.EntityId == Session::PlayerId) {
        // The order matters. The locked and protected ids must be in before the items, which take
        // their safe level from them on arrival.
        ApplyInfos(message.InventoryInfos);
        ApplyItems(message.InventoryItems.Items);
        // Set only after the items of the first snapshot are in, so that AddPlayerInventoryItem
        // does not announce the whole bag as newly gained.
        _inventoryInitialized = true;
        ApplyWallet(message.Wallet);
        PlayerInventoryChanged();
    } else if (message.EntityId == _trackingInventory.OwnerId) {
        OnTrackingInventory(message);
    }
}

void InventorySystem::ApplyInfos(const Messages::InventoryInfos& infos) {
    _playerInventory.Capacity = infos.MaxSize;
    _lockedItems = {infos.LockedItemIds.begin(), infos.LockedItemIds.end()};
    _protectedItems = {infos.ProtectedItems.ItemIds.begin(), infos.ProtectedItems.ItemIds.end()};
    // Items already in the bag carry a level worked out from the old sets.
    for (const ItemPtr& item : _playerInventory.Items)
        SetSafeLevel(*item);
}

// Replaces the contents without replacing the objects: all items are marked invalid, those in the
// records are refilled or added and marked valid again, and the rest are dropped. With A and B in
// the bag and records for B and C, B keeps its object, C is new and A goes.
void InventorySystem::ApplyItems(const std::vector<Messages::Item>& items) {
    for (const ItemPtr& item : _playerInventory.Items)
        item->Valid = false;
    for (const Messages::Item& record : items)
        AddPlayerInventoryItem(record);
    DropInvalid(_playerInventory.Items);
    _playerInventory.Requested();
}

// The new wallet is stored before any signal goes out, so a listener that calls Wallet() sees the
// new balances. The first wallet raises no BalanceChanged, as there is nothing to compare it with;
// WalletUpdated is raised in either case.
void InventorySystem::ApplyWallet(const std::optional<Messages::Wallet>& wallet) {
    const std::optional<Messages::Wallet> previous = std::exchange(_wallet, wallet);
    if (previous)
        for (const Currency currency : Utils::Enums<Currency>::All()) {
            const std::int64_t balance = WalletExtension::GetBalance(Wallet(), currency);
            // Going from 500 to 350 reports a balance of 350 and a delta of -150. A currency that
            // did not move stays silent.
            const std::int64_t delta = balance - WalletExtension::GetBalance(*previous, currency);
            if (delta != 0)
                BalanceChanged(currency, balance, delta);
        }
    WalletUpdated();
}

void InventorySystem::PlayerInventoryChanged() {
    PlayerInventoryUpdated();
}

// Refills the item with this id or appends a new one, and tells which of the two happened. A
// record without an id gives a null item, which callers that use the result must check.
std::pair<InventorySystem::ItemPtr, bool> InventorySystem::AddInventoryItem(Inventory& inventory,
                                                                            const Messages::Item& record) {
    if (record.Id.empty())
        return {};
    if (const ItemPtr known = inventory.Find(record.Id)) {
        known->Set(record);
        return {known, false};
    }
    const auto item = std::make_shared<ItemData>(record);
    inventory.Items.push_back(item);
    // The item is in the list before the callbacks run. Extracting the entry first means that each
    // callback runs once, and that callbacks may register others without disturbing the list being
    // walked.
    if (const auto waiting = _onItemEvents.extract(item->Id))
        engine::CallAll(waiting.mapped(), item);
    return {item, true};
}

// Adds what only the player's own items need on top of AddInventoryItem: the valid mark for
// ApplyItems, the worn mark, the safe level and the news of a gain.
void InventorySystem::AddPlayerInventoryItem(const Messages::Item& record) {
    const auto [item, isNew] = AddInventoryItem(_playerInventory, record);
    if (!item)
        return;
    item->Valid = true;
    // ItemData::Set clears this flag on every refill, so it has to be asked for again even when
    // the item was known.
    item->IsEquipments = EquipSystem::Instance().IsEquippedItem(*item);
    SetSafeLevel(*item);
    // Only an item that was not in the bag before counts as gained, and only once the first full
    // inventory has been applied. A changed record for a known item raises no ItemAdded.
    if (isNew && _inventoryInitialized) {
        item->IsNew = true;
        ItemAdded(item);
    }
}

// An id in both sets comes out as Locked, since that set is asked first. The level is a stored
// copy, so whoever changes one of the sets has to run this over the bag again.
void InventorySystem::SetSafeLevel(ItemData& item) const {
    item.SafeLevel = _lockedItems.contains(item.Id)      ? SafeLevel::Locked
                     : _protectedItems.contains(item.Id) ? SafeLevel::Protected
                                                         : SafeLevel::None;
}

// Uses the same mark, refill and drop pass as ApplyItems, but leaves out the worn mark, safe level
// and ItemAdded, which concern the player's bag alone.
void InventorySystem::OnTrackingInventory(const Messages::Inventory& message) {
    ItemDataList& items = _trackingInventory.Items;
    for (const ItemPtr& item : items)
        item->Valid = false;
    for (const Messages::Item& record : message.InventoryItems.Items) {
        if (record.Id.empty())
            continue;
        ItemPtr item = _trackingInventory.Find(record.Id);
        if (item)
            item->Set(record);
        else
            items.push_back(item = std::make_shared<ItemData>(record));
        item->Valid = true;
    }
    DropInvalid(items);
    _trackingInventory.Capacity = message.InventoryInfos.MaxSize;
    _trackingInventory.Requested();
    TrackingInventoryUpdated();
}

void InventorySystem::OnInventoryUpdated(const Messages::InventoryUpdated& message) {
    // Shared by both inventories and run after the additions, so an id that is both added and
    // removed in one message ends up gone. The order is applied last, when the list has its final
    // members.
    const auto reorder = [&](Inventory& inventory) {
        Drop(inventory.Items, message.RemovedItemIds);
        if (message.ItemOrder)
            inventory.SetOrder(*message.ItemOrder);
    };
    if (message.EntityId == Session::PlayerId) {
        if (message.ProtectedItems) {
            // Extends the set instead of replacing it, and does so before the items are added, so
            // that new arrivals get the right level at once.
            _protectedItems.insert(message.ProtectedItems->ItemIds.begin(), message.ProtectedItems->ItemIds.end());
            for (const ItemPtr& item : _playerInventory.Items)
                SetSafeLevel(*item);
        }
        for (const Messages::Item& record : message.Items)
            AddPlayerInventoryItem(record);
        reorder(_playerInventory);
        PlayerInventoryChanged();
    } else if (message.EntityId == _trackingInventory.OwnerId) {
        for (const Messages::Item& record : message.Items)
            AddInventoryItem(_trackingInventory, record);
        reorder(_trackingInventory);
        TrackingInventoryUpdated();
    }
    // Raised whoever the message is about, even an entity that matches neither inventory;
    // listeners have to look at EntityId themselves. By now both lists are up to date.
    HeldItemsChanged(message);
}

// The message brings only the names and used sizes of the sections, no items. The list is
// therefore emptied, and the items of a section are asked for separately.
void InventorySystem::OnWarehouse(const Messages::Warehouse& message) {
    if (message.EntityId != _trackingInventory.OwnerId)
        return;
    _trackingInventory.Items.clear();
    _trackingInventory.Capacity = Yaml::Constants::Instance()->Warehouse.SectionSize;
    _trackingInventory.Categories.clear();
    for (const auto& section : message.SectionInfos)
        _trackingInventory.Categories.emplace_back(section.SectionName, section.UsedSize);
    _trackingInventory.CategoryCapacity = MostSections;
    _trackingInventory.Requested();
    // The section that the player looks into is still shown, with what is in it now.
    const std::string selected = std::exchange(_trackingInventory.SelectedCategory, std::nullopt).value_or("");
    for (std::size_t i = 0; i < _trackingInventory.Categories.size(); ++i)
        if (_trackingInventory.Categories[i].first == selected)
            GetWarehouseCategory(static_cast<int>(i));
    TrackingInventoryUpdated();
}

// The used size is kept for any listed section, but items are taken in only for the selected one,
// since the item list holds one section at a time.
void InventorySystem::OnWarehouseUpdated(const Messages::WarehouseUpdated& message) {
    if (message.EntityId != _trackingInventory.OwnerId ||
        _trackingInventory.Type != Inventory::InventoryType::Warehouse)
        return;
    auto& sections = _trackingInventory.Categories;
    const auto section = std::ranges::find(sections, message.SectionName, &std::pair<std::string, int>::first);
    if (section != sections.end())
        section->second = message.UsedSize;
    if (_trackingInventory.SelectedCategory == message.SectionName) {
        for (const Messages::Item& record : message.Items)
            AddInventoryItem(_trackingInventory, record);
        Drop(_trackingInventory.Items, message.RemovedItemIds);
    }
    TrackingInventoryUpdated();
}

// Handles one change per message, tried in the order added, renamed, removed. A name that is not
// in the list leaves the list as it is.
void InventorySystem::OnSectionUpdated(const Messages::SectionUpdated& message) {
    if (message.EntityId != _trackingInventory.OwnerId)
        return;
    auto& sections = _trackingInventory.Categories;
    const auto find = [&](const std::string& name) {
        return std::ranges::find(sections, name, &std::pair<std::string, int>::first);
    };
    if (message.Added) {
        sections.emplace_back(message.Added->SectionName, message.Added->UsedSize);
    } else if (message.Renamed) {
        if (const auto section = find(message.Renamed->Item1); section != sections.end())
            section->first = message.Renamed->Item2;
        // The selection is stored by name, so it has to follow the rename; otherwise later updates
        // for the section would no longer match it.
        if (_trackingInventory.SelectedCategory == message.Renamed->Item1)
            _trackingInventory.SelectedCategory = message.Renamed->Item2;
    } else if (message.Removed) {
        if (const auto section = find(*message.Removed); section != sections.end())
            sections.erase(section);
        if (_trackingInventory.SelectedCategory == message.Removed)
            _trackingInventory.SelectedCategory.reset();
    }
    TrackingInventoryUpdated();
}

void InventorySystem::OnItemExpired(const Messages::ItemExpired& message) {
    // Raised even when the message names no items, while ThingsBroke needs at least one line. The
    // bag itself is not touched here.
    PlayerItemExpired(message);
    std::string lines;
    // The line break goes in front of each line but the first, so the text has none at its end.
    for (const auto& [id, name] : message.ItemNames)
        lines += (lines.empty() ? "" : "\n") +
                 T::_("<em>{0}</em>{0:-이} 내구도가 다 되어 파괴되었습니다.", std::string(name));
    if (!lines.empty())
        ThingsBroke(lines);
}

void InventorySystem::OnItemUsed(const Messages::ItemUsed& message) {
    // The motion and the message are independent: a use without a motion can still show its text,
    // and one without text ends below without recording a last action.
    if (auto* motions = PlayerController::MotionUpdater(); motions && !message.Motion.empty())
        motions->Motion(message.Motion, {.Time = message.Time});
    if (message.Msg.empty())
        return;
    DeathActionDescriptor::SetLastAction(DeathActionDescriptor::ActionType::Eat, message.Msg);
    UIManager::SystemMsg(message.Msg, 4);
}

void InventorySystem::OnAskEatFood(const Messages::AskEatFoodOverrideStatusEffect& message) {
    MessageBox* box = UIManager::MessageBox();
    if (!box)
        return;
    // Only the id is captured, and the item is looked up when the player answers, because it may
    // have left the bag while the box was open. In that case, or when he declines, nothing is
    // used.
    box->Show(T::_("이전 음식의 효과가 사라집니다.\n계속 하시겠습니까?"), [this, id = message.ItemId](bool isOk) {
        if (const ItemPtr item = isOk ? FindItem(id) : nullptr)
            UseItem(item, true);
    });
}

void InventorySystem::MakeWaterTimers() {
    using ActionType = DeathActionDescriptor::ActionType;
    const auto make = [](std::string subject, std::string_view motion, Interaction verb, ActionType action) {
        auto timer = std::make_unique<TimerData::PredictTimer>(Session::PlayerId, std::move(subject));
        // The motion is held as a string_view, which is sound only because the calls below pass
        // string literals; a temporary string would be gone by the time the timer starts.
        timer->Started.Add([motion, verb, action](TimerData::PredictTimer& started) {
            if (auto* gauge = TimerSystem::Play<IconProgressGauge>(started.Timer()))
                gauge->SetIcon(verb == Interaction::DrawWater ? Instance()._waterToolIcon : IconMap::Get(verb));
            started.SetMotion(std::string(motion));
            DeathActionDescriptor::SetLastAction(action, T::_("강물"));
        });
        return timer;
    };
    _drawWaterTimer = make("DrawWater", "Water_Gain", Interaction::DrawWater, ActionType::DrawWater);
    _washBodyTimer = make("WashBody", "Water_Wash", Interaction::WashBody, ActionType::Wash);
    _drinkWaterTimer = make("DrinkWater", "Barehand_DrinkRiver", Interaction::DrinkWater, ActionType::Drink);
}

// --- What the player has

const Messages::Wallet& InventorySystem::Wallet() {
    // Static, so that the returned reference stays valid when there is no instance or no wallet
    // yet.
    static const Messages::Wallet none;
    return HasInstance() && Instance()._wallet ? *Instance()._wallet : none;
}

// HasTag looks into containers at any depth, so a container is also found for the sake of
// something inside it.
InventorySystem::ItemDataList InventorySystem::FilteringByTag(std::string_view tagId) const {
    return Util::Filtering(PlayerItemList(), [&](const ItemData& item) { return item.HasTag(tagId); });
}

int InventorySystem::GetTaggedItemCount(const Logic::Item::IItemEvaluator* evaluator, bool allowLocked) const {
    // A missing evaluator counts nothing, rather than everything.
    return !evaluator ? 0 : Util::Counting(PlayerItemList(), [&](const ItemData& item) {
        return (allowLocked || !item.Locked()) && evaluator->Evaluate(&item);
    });
}

int InventorySystem::GetTaggedItemCount(const OrTagFilter& tags, const OrTagFilter& materials,
                                        bool allowEquipped) const {
    // Without tags the result is 0 even if materials are given. Without materials the tags alone
    // decide. The last argument keeps the levels in force, so a tag below the wanted level does
    // not count.
    return tags.Count() == 0 ? 0 : Util::Counting(PlayerItemList(), [&](const ItemData& item) {
        return (allowEquipped || !item.IsEquipments) && item.HasTagsAndMaterials(tags, materials, false);
    });
}

// An item counts when it has any of the tags.
int InventorySystem::GetFilteredItemCount(const std::vector<Logic::Item::SingularTagFilter>& filters,
                                          bool allowLocked) const {
    // An empty filter list matches no item, whereas an empty filter in HasTagsAndMaterials asks
    // for nothing and lets the item pass.
    return Util::Counting(PlayerItemList(), [&](const ItemData& item) {
        return (allowLocked || !item.Locked()) &&
               std::ranges::any_of(filters, [&](const auto& filter) { return item.HasTag(filter.Id); });
    });
}

// Whole purchases only: 7 vouchers at 3 apiece allow 2. The check on the amount also keeps the
// division from meeting a zero.
int InventorySystem::VoucherPurchasableCount(const Yaml::Commodity& commodity) {
    if (commodity.VoucherId.empty() || commodity.VoucherAmount <= 0)
        return 0;
    return WalletExtension::GetVoucherCount(Wallet(), commodity.VoucherId) / commodity.VoucherAmount;
}

// Calls back at once, before returning, if the item is in the bag. Otherwise the callback waits in
// the map until AddInventoryItem meets the id, so whatever it captures must live that long.
void InventorySystem::AddOnItemEvent(const std::string& itemId, std::function<void(const ItemPtr&)> callback) {
    if (const ItemPtr item = FindItem(itemId))
        callback(item);
    else
        _onItemEvents[itemId].push_back(std::move(callback));
}

// An item of the player's is returned as it stands, without taking over the record. Any other
// becomes a loose object that is put in no inventory and gets neither worn mark nor safe level.
InventorySystem::ItemPtr InventorySystem::GetOrMakeItemData(const Messages::Item& record) {
    if (record.Id.empty())
        return nullptr;
    const ItemPtr own = HasInstance() ? Instance().FindItem(record.Id) : nullptr;
    return own ? own : std::make_shared<ItemData>(record);
}

// Items of the current preset and of the avatar preset count as worn together.
// UpdatePresetEquipments only sets marks, so all of them must be cleared first, or what was taken
// off would still look worn.
void InventorySystem::UpdateEquipments(EquipSlotType current) {
    for (const ItemPtr& item : _playerInventory.Items)
        item->IsEquipments = false;
    UpdatePresetEquipments(current);
    UpdatePresetEquipments(EquipSlotType::Avatar);
    PlayerInventoryUpdated();
}

// A preset that does not exist, or a slot whose item is not in the bag, is passed over.
void InventorySystem::UpdatePresetEquipments(EquipSlotType presetType) {
    if (const auto* preset = EquipSystem::Instance().GetEquipPreset(presetType))
        for (const auto& [slot, id] : preset->SlotItems)
            if (const ItemPtr item = FindItem(id))
                item->IsEquipments = true;
}

// Also marks crafted items that were already known to the bag, which AddPlayerInventoryItem does
// not. Items that are not in the bag at this point are skipped.
void InventorySystem::OnCraftSucceed(const Messages::Crafted& crafted) {
    for (const Messages::Item& made : crafted.Items)
        if (const ItemPtr item = FindItem(made.Id))
            item->IsNew = true;
}
