// What InventorySystem asks of the server.
#include <algorithm>

#include "gamedata/Constants.h"
#include "items/InventorySystem.h"
#include "items/ItemUtil.h"
#include "items/LockQuestion.h"
#include "messages/entities/Death.h"
#include "messages/entities/Water.h"
#include "messages/items/Inventory.h"
#include "messages/items/ItemLoss.h"
#include "messages/items/ItemTransfer.h"
#include "messages/items/ItemUse.h"
#include "messages/items/Warehouse.h"
#include "messages/items/WarehouseSections.h"
#include "messages/world/Timer.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "text/T.h"
#include "timers/Timer.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using L10N::T;
using Logic::Item::Inventory;
using R7Network::Packet;

namespace {

// Added to the ping for a first countdown, until the server names the real duration.
constexpr float GuessedWaterSeconds = 10;

template <class Message>
auto Send(const Message& message) {
    return Connections::Frontend().Send(message);
}

template <class Message>
void SendAndTell(const Message& message, std::function<void(bool)> onResult) {
    // The message goes out with or without a callback. With one, any reply is boiled down to
    // whether it was a success.
    const auto replies = Send(message);
    if (onResult)
        replies.All([onResult = std::move(onResult)](const Packet& reply) { onResult(Packet::IsSuccess(reply)); });
}

Messages::PropKey OwnerOf(const Inventory& inventory) {
    return {inventory.OwnerId, inventory.OwnerPosition};
}
}

// --- Moving items

void InventorySystem::TakeOutItems(const std::string& target, const Point2& tile, const Ids& items,
                                   std::function<void(bool)> onResult) {
    SendAndTell(Messages::TakeOutItem{target, tile, items}, std::move(onResult));
}

void InventorySystem::TakeOutItemsFromPet(const std::string& petId, const Ids& items) {
    Send(Messages::TakeOutItemsFromPet{petId, items});
}

void InventorySystem::PutInItems(const std::string& target, const Point2& tile, const Ids& items) {
    // An empty list leaves nothing to move, so the server isn't bothered.
    if (!items.empty())
        Send(Messages::PutInItem{target, tile, items});
}

void InventorySystem::PutInItemsIntoPet(const std::string& petId, const Ids& items) {
    if (!items.empty())
        Send(Messages::PutInItemsIntoPet{petId, items});
}

void InventorySystem::PutInItemsIntoWarehouse(const std::string& target, const Point2& tile,
                                              const std::string& sectionId, const Ids& items) {
    if (!items.empty())
        Send(Messages::AddItemsToWarehouse{target, tile, sectionId, items});
}

void InventorySystem::TakeOutItemsFromWarehouse(const std::string& target, const Point2& tile,
                                                const std::string& sectionId, const Ids& items) {
    Send(Messages::PopItemsFromWarehouse{target, tile, sectionId, items});
}

void InventorySystem::MoveToItemsFromWarehouse(const std::string& target, const Point2& tile, const std::string& from,
                                               const std::string& to, const Ids& items) {
    Send(Messages::MoveItemsInWarehouse{target, tile, items, from, to});
}

void InventorySystem::DropItems(const Inventory& inventory, const Ids& itemIds) {
    // The source fields say where the items lie. For the player's own bag they all stay unset.
    Messages::DumpItems message{.ItemIds = itemIds};
    switch (inventory.Type) {
        case Inventory::InventoryType::Player:
            break;
        case Inventory::InventoryType::Pet:
            message.SourcePetEntityId = inventory.OwnerId;
            break;
        case Inventory::InventoryType::Warehouse:
            message.SectionName = inventory.SelectedCategory;
            // A warehouse needs its building named as well as the section, so it goes on into the
            // case for chests.
            [[fallthrough]];
        case Inventory::InventoryType::Artifact:
            message.SourceProp = OwnerOf(inventory);
    }
    Send(message);
}

void InventorySystem::LockItem(bool locked, const Ids& itemIds) {
    if (!itemIds.empty())
        Send(Messages::LockOrUnlockItems{locked, itemIds});
}

void InventorySystem::SendItemLocationInfo(const Inventory& inventory) {
    if (inventory.Items.empty())
        return;
    // The whole order is sent, not just what moved. For a warehouse it covers the selected section
    // alone, and for a pet nothing is sent.
    Ids order = Logic::Item::Util::ItemsToIds(inventory.Items);
    if (inventory.Type == Inventory::InventoryType::Player)
        Send(Messages::InventoryOrder{{}, std::move(order)});
    else if (inventory.Type == Inventory::InventoryType::Artifact)
        Send(Messages::InventoryOrder{OwnerOf(inventory), std::move(order)});
    else if (inventory.Type == Inventory::InventoryType::Warehouse)
        Send(Messages::SetSectionItemOrder{inventory.OwnerId, inventory.OwnerPosition,
                                           inventory.SelectedCategory.value_or(""), std::move(order)});
}

void InventorySystem::SetResurrectionReward(const Ids& rewardIds) {
    Send(Messages::SetResurrectionRewards{rewardIds});
}

void InventorySystem::ReceiveCargoImmediately(const Messages::ReceiveCargoImmediately& message,
                                              std::function<void(bool)> onResult) {
    SendAndTell(message, std::move(onResult));
}

// --- Using them

void InventorySystem::UseItem(const ItemPtr& item, bool playerAccepted, std::function<void()> onSuccess) {
    // Shared by both good answers. The caller's callback comes first, then UseItemStarted if the
    // server started a timer, then UseItemSucceed in either case. The lambda holds the item, which
    // therefore lives until the answer even if it has left the bag.
    const auto succeed = [this, item, onSuccess = std::move(onSuccess)](const Messages::StartTimer* timer) {
        if (onSuccess)
            onSuccess();
        if (timer)
            UseItemStarted(item, *timer);
        UseItemSucceed(item);
    };
    // Only these two answers count as success; after any other, neither the callback nor the
    // signals run.
    Send(Messages::UseItem{item->Id, playerAccepted})
        .On<Messages::StartTimer>(*this, [succeed](const Messages::StartTimer& timer) { succeed(&timer); })
        .On<Messages::OK>(*this, [succeed](const Messages::OK&) { succeed(nullptr); });
}

// Starts the countdown at once on a guess and corrects it when the server answers. The timer is a
// plain pointer that the system owns, so the handlers must check it before each use.
template <class Message>
void InventorySystem::StartWaterAction(TimerData::PredictTimer* timer, const Message& message) {
    if (!timer)  // there is no island yet
        return;
    auto& server = Connections::Frontend();
    // With a ping of 0.2 the bar first runs for 10.2 seconds.
    timer->Play(server.Ping() + GuessedWaterSeconds);
    // The scene may end before the answer comes, and the timer with it.
    const auto isCurrent = [this, timer] {
        // Only addresses are compared, so a timer that no longer exists is never touched.
        return timer == _drawWaterTimer.get() || timer == _washBodyTimer.get() || timer == _drinkWaterTimer.get();
    };
    server.Send(message)
        .template On<Messages::Timer>(*this,
                                      [=](const Messages::Timer& answer) {
                                          if (isCurrent())
                                              timer->Play(answer.Duration);
                                      })
        .Rest(*this, [=](const Packet&) {
            // Any other reply brings no duration, so the guessed countdown must not run on.
            if (isCurrent())
                timer->Stop();
        });
}

void InventorySystem::DrawWater(const std::string& toolId, const std::string& icon) {
    // The item is needed only for the lock question; the message itself carries the id.
    const ItemPtr tool = FindItem(toolId);
    MessageBox* box = UIManager::MessageBox();
    _waterToolIcon = icon;
    // The timer is fetched inside the callback, when the player has agreed, and not while the
    // question is still open. If the scene has gone by then, StartWaterAction gets null and sends
    // nothing.
    if (tool && box)
        LockQuestion::ShowLockConfirm(
            *tool, [this, toolId] { StartWaterAction(_drawWaterTimer.get(), Messages::DrawWater{toolId}); });
}

void InventorySystem::WashBody() {
    StartWaterAction(_washBodyTimer.get(), Messages::WashBody{});
}

void InventorySystem::DrinkWater() {
    StartWaterAction(_drinkWaterTimer.get(), Messages::DrinkWater{});
}

// --- The sections of a warehouse

void InventorySystem::AddWarehouseCategory(const std::string& key) {
    // The section list isn't touched here, nor in the methods below that rename, sort or remove
    // sections: they only ask the server.
    const Inventory& warehouse = _trackingInventory;
    if (warehouse.Type == Inventory::InventoryType::Warehouse)
        Send(Messages::MakeSection{warehouse.OwnerId, warehouse.OwnerPosition, key});
}

void InventorySystem::ChangeWarehouseCategoryName(const std::string& oldName, const std::string& newName) {
    const Inventory& warehouse = _trackingInventory;
    if (warehouse.Type == Inventory::InventoryType::Warehouse)
        Send(Messages::RenameWarehouseSection{warehouse.OwnerId, warehouse.OwnerPosition, oldName, newName});
}

void InventorySystem::SetWarehouseCategoryList(const Ids& list) {
    const Inventory& warehouse = _trackingInventory;
    if (warehouse.Type == Inventory::InventoryType::Warehouse)
        Send(Messages::SetSectionOrder{warehouse.OwnerId, warehouse.OwnerPosition, list});
}

void InventorySystem::RemoveWarehouseCategory(const std::string& key) {
    const Inventory& warehouse = _trackingInventory;
    if (warehouse.Type != Inventory::InventoryType::Warehouse)
        return;
    // Judged by the sizes that the server last told, so that the player learns the reason at once.
    // A missing section is ruled out first, because the size is read through the iterator.
    const auto section = std::ranges::find(warehouse.Categories, key, &std::pair<std::string, int>::first);
    if (section == warehouse.Categories.end())
        UIManager::SystemMsg(T::_("{0:을} 찾을 수 없습니다.", key), 3);
    else if (section->second > 0)
        UIManager::SystemMsg(T::_("{0:이} 비어있지 않습니다.", key), 3);
    else
        Send(Messages::RemoveSection{warehouse.OwnerId, warehouse.OwnerPosition, key});
}

// Turns to another section: it is selected and the old items are cleared at once, and the answer
// fills the list later. An index outside the section list is ignored.
void InventorySystem::GetWarehouseCategory(int index) {
    Inventory& warehouse = _trackingInventory;
    if (warehouse.Type != Inventory::InventoryType::Warehouse || index < 0 ||
        index >= static_cast<int>(warehouse.Categories.size()))
        return;
    // A copy, since the answer is compared with it later, when the section list may have been
    // replaced.
    const std::string name = warehouse.Categories[static_cast<std::size_t>(index)].first;
    warehouse.SelectedCategory = name;
    warehouse.Items.clear();
    Connections::Frontend()
        .Ask(Messages::GetSectionItems{warehouse.OwnerId, warehouse.OwnerPosition, name})
        .On<Messages::SectionItems>(*this, [this, name](const Messages::SectionItems& answer) {
            if (_trackingInventory.SelectedCategory != name)  // the player looks into another one by now
                return;
            // Cleared a second time because the same section may have been asked for twice. Both
            // answers pass the check above, and the items would otherwise stand there double.
            _trackingInventory.Items.clear();
            for (const Messages::Item& record : answer.Items)
                if (!record.Id.empty())
                    _trackingInventory.Items.push_back(std::make_shared<ItemData>(record));
            // Has to follow the filling, as SetOrder only moves items that are already in the
            // list.
            _trackingInventory.SetOrder(answer.ItemOrder);
            TrackingInventoryUpdated();
        });
}

// --- What the player looks into

void InventorySystem::SetArtifactInventory(const std::string& ownerId, const Point2& tile, bool isBroken,
                                           Ids storableTags) {
    // Clears the items of the last owner and makes the state Invalid, so that the next Request
    // really asks. This method doesn't ask by itself. Reset keeps the old type, which is why the
    // type is set below.
    _trackingInventory.Reset();
    _trackingInventory.OwnerId = ownerId;
    _trackingInventory.OwnerPosition = tile;
    _trackingInventory.IsBroken = isBroken;
    _trackingInventory.StorableTags = std::move(storableTags);
    _trackingInventory.Type = Inventory::InventoryType::Artifact;
}

void InventorySystem::SetReinsInventory(const std::string& petId) {
    _trackingInventory.OwnerId = petId;
    _trackingInventory.OwnerPosition = {-1, -1};
    _trackingInventory.Type = Inventory::InventoryType::Pet;
}

void InventorySystem::SetWarehouseInventory(const std::string& ownerId, const Point2& tile) {
    _trackingInventory.Reset();
    _trackingInventory.OwnerId = ownerId;
    _trackingInventory.OwnerPosition = tile;
    _trackingInventory.Type = Inventory::InventoryType::Warehouse;
    // Must come last: Request picks its message by the type and copies the owner and tile into it.
    // The Reset above matters too, as Request does nothing unless the state is Invalid.
    _trackingInventory.Request();
}
