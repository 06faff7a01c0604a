#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "items/Inventory.h"
#include "messages/items/Wallet.h"

namespace Logic::Item {
class IItemEvaluator;
class SingularTagFilter;
}
namespace Messages {
struct AskEatFoodOverrideStatusEffect;
struct Crafted;
struct Inventory;
struct InventoryInfos;
struct InventoryUpdated;
struct Item;
struct ItemExpired;
struct ItemUsed;
struct ReceiveCargoImmediately;
struct SectionUpdated;
struct StartTimer;
struct Warehouse;
struct WarehouseUpdated;
}
namespace TimerData {
class PredictTimer;
}
namespace Yaml {
struct Commodity;
}

// What the player carries, what he can pay with, and the one other container that he looks into. The server decides
// what is in them: requests change nothing here, its answers do.
class InventorySystem : public GameSystem<InventorySystem> {
public:
    using Currency = Shared::Economy::Currency;
    using EquipSlotType = Shared::Item::EquipSlotType;
    using Inventory = Logic::Item::Inventory;
    using ItemData = Logic::Item::ItemData;
    using ItemDataList = Logic::Item::ItemDataList;
    using ItemPtr = Logic::Item::ItemPtr;
    using Ids = std::vector<std::string>;

    engine::Signal<> PlayerInventoryUpdated;  // also after changes of the wallet and of what the player wears
    engine::Signal<> TrackingInventoryUpdated;
    engine::Signal<Currency, std::int64_t, std::int64_t> BalanceChanged;  // to how much, and by how much
    engine::Signal<> WalletUpdated;
    engine::Signal<const Messages::ItemExpired&> PlayerItemExpired;
    engine::Signal<const std::string&> ThingsBroke;                      // with the words that tell which
    engine::Signal<const Messages::InventoryUpdated&> HeldItemsChanged;  // of the player or of anything else
    engine::Signal<const ItemPtr&> ItemAdded;                            // to the player's bag
    engine::Signal<const ItemPtr&, const Messages::StartTimer&> UseItemStarted;
    engine::Signal<const ItemPtr&> UseItemSucceed;

    Inventory& PlayerInventory() { return _playerInventory; }
    const Inventory& PlayerInventory() const { return _playerInventory; }
    Inventory& TrackingInventory() { return _trackingInventory; }  // that other container
    const Inventory& TrackingInventory() const { return _trackingInventory; }
    const ItemDataList& PlayerItemList() const { return _playerInventory.Items; }
    static const Messages::Wallet& Wallet();  // empty until the server told

    // The player's items.
    ItemPtr FindItem(std::string_view id) const { return _playerInventory.Find(id); }
    ItemDataList FilteringByTag(std::string_view tagId) const;
    int GetTaggedItemCount(const Logic::Item::IItemEvaluator* evaluator, bool allowLocked) const;
    int GetTaggedItemCount(const Logic::Item::OrTagFilter& tags, const Logic::Item::OrTagFilter& materials,
                           bool allowEquipped) const;
    int GetFilteredItemCount(const std::vector<Logic::Item::SingularTagFilter>& filters, bool allowLocked) const;
    static int VoucherPurchasableCount(const Yaml::Commodity& commodity);
    void AddOnItemEvent(const std::string& itemId, std::function<void(const ItemPtr&)> callback);  // once it is there
    static ItemPtr GetOrMakeItemData(const Messages::Item& record);                                // null without an id

    // Who wears what is up to the equipment system.
    void UpdateEquipments(EquipSlotType current);
    void OnCraftSucceed(const Messages::Crafted& crafted);

    // Moving items. Those who take out are told whether it worked.
    static void TakeOutItems(const std::string& target, const Point2& tile, const Ids& items,
                             std::function<void(bool)> onResult = {});
    static void TakeOutItemsFromPet(const std::string& petId, const Ids& items);
    static void PutInItems(const std::string& target, const Point2& tile, const Ids& items);
    static void PutInItemsIntoPet(const std::string& petId, const Ids& items);
    static void PutInItemsIntoWarehouse(const std::string& target, const Point2& tile, const std::string& sectionId,
                                        const Ids& items);
    static void TakeOutItemsFromWarehouse(const std::string& target, const Point2& tile, const std::string& sectionId,
                                          const Ids& items);
    static void MoveToItemsFromWarehouse(const std::string& target, const Point2& tile, const std::string& from,
                                         const std::string& to, const Ids& items);
    static void DropItems(const Inventory& inventory, const Ids& itemIds);
    static void LockItem(bool locked, const Ids& itemIds);
    static void SendItemLocationInfo(const Inventory& inventory);  // in which order the player wants it
    static void SetResurrectionReward(const Ids& rewardIds);
    static void ReceiveCargoImmediately(const Messages::ReceiveCargoImmediately& message,
                                        std::function<void(bool)> onResult);

    // Using them. `playerAccepted` says that an earlier food may lose its effect.
    void UseItem(const ItemPtr& item, bool playerAccepted = false, std::function<void()> onSuccess = {});
    void DrawWater(const std::string& toolId, const std::string& icon);
    void WashBody();
    void DrinkWater();

    // The sections of the warehouse that the player looks into.
    void AddWarehouseCategory(const std::string& key);
    void ChangeWarehouseCategoryName(const std::string& oldName, const std::string& newName);
    void SetWarehouseCategoryList(const Ids& list);
    void RemoveWarehouseCategory(const std::string& key);
    void GetWarehouseCategory(int index);  // shows its items

    // Looks into something else from now on.
    void SetArtifactInventory(const std::string& ownerId, const Point2& tile, bool isBroken, Ids storableTags);
    void SetReinsInventory(const std::string& petId);
    void SetWarehouseInventory(const std::string& ownerId, const Point2& tile);

    InventorySystem();
    ~InventorySystem() override;
    void OnCreate() override;
    void OnFirstFrame() override;

private:
    void OnInventory(const Messages::Inventory& message);
    void OnInventoryUpdated(const Messages::InventoryUpdated& message);
    void OnTrackingInventory(const Messages::Inventory& message);
    void OnWarehouse(const Messages::Warehouse& message);
    void OnWarehouseUpdated(const Messages::WarehouseUpdated& message);
    void OnSectionUpdated(const Messages::SectionUpdated& message);
    void OnItemExpired(const Messages::ItemExpired& message);
    void OnItemUsed(const Messages::ItemUsed& message);
    void OnAskEatFood(const Messages::AskEatFoodOverrideStatusEffect& message);

    void ApplyInfos(const Messages::InventoryInfos& infos);
    void ApplyItems(const std::vector<Messages::Item>& items);
    void ApplyWallet(const std::optional<Messages::Wallet>& wallet);
    void PlayerInventoryChanged();
    std::pair<ItemPtr, bool> AddInventoryItem(Inventory& inventory, const Messages::Item& record);  // whether it is new
    void AddPlayerInventoryItem(const Messages::Item& record);
    void SetSafeLevel(ItemData& item) const;
    void UpdatePresetEquipments(EquipSlotType presetType);
    void MakeWaterTimers();
    template <class Message>
    void StartWaterAction(TimerData::PredictTimer* timer, const Message& message);

    Inventory _playerInventory;
    Inventory _trackingInventory;
    std::optional<Messages::Wallet> _wallet;
    std::set<std::string, std::less<>> _lockedItems;
    std::set<std::string, std::less<>> _protectedItems;
    bool _inventoryInitialized = false;
    std::map<std::string, std::vector<std::function<void(const ItemPtr&)>>, std::less<>> _onItemEvents;

    // Their length is a guess until the server answers.
    std::unique_ptr<TimerData::PredictTimer> _drawWaterTimer, _washBodyTimer, _drinkWaterTimer;
    std::string _waterToolIcon;
};
