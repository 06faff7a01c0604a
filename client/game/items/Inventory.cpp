/*
 * Works out what fits into an inventory, how its items are ordered and what may be done with the
 * picked ones, and asks the server for the contents. Request takes the state from Invalid to
 * Loading, Requested on to Loaded, and Reset back to Invalid, after which Request can ask again.
 * The used size is summed from Items at each call, so there is no total to keep up to date.
 */
#include "items/Inventory.h"

#include <algorithm>
#include <numeric>

#include "items/InventorySystem.h"
#include "items/InventoryWindow.h"
#include "messages/items/Inventory.h"
#include "messages/items/Warehouse.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "ui/UIManager.h"

namespace Logic::Item {

const std::vector<std::pair<std::string_view, UseType>> Inventory::ItemUseTable{{"eatable", UseType::Eat},
                                                                                {"drinkable", UseType::Drink},
                                                                                {"reins", UseType::Taming},
                                                                                {"skill_reset", UseType::Ticket},
                                                                                {"instrument", UseType::Play}};

namespace {
// Whoever may not look into a chest sees the server's message, and no empty tab beside it.
void CloseRefused(const std::string& owner) {
    auto* window = UIManager::FindScript<InventoryWindow>();
    // The refusal may come when the player already looks into something else, and that window has
    // to stay open.
    if (window && window->IsOpened() && InventorySystem::Instance().TrackingInventory().OwnerId == owner)
        window->Close();
}
}

void Inventory::Reset() {
    // Assigning a fresh object would turn the type into Player, so it is carried across.
    const InventoryType type = Type;
    *this = {};
    Type = type;
}

int Inventory::CurrentSize() const {
    return std::accumulate(Items.begin(), Items.end(), 0,
                           [](int sum, const ItemPtr& item) { return sum + item->Size; });
}

ItemPtr Inventory::Find(std::string_view id) const {
    const auto found = std::ranges::find(Items, id, [](const ItemPtr& item) { return std::string_view(item->Id); });
    return found == Items.end() ? nullptr : *found;
}

// A single item may fill it beyond its capacity.
bool Inventory::CanPutIn(const ItemDataList& items) const {
    // With capacity 10 and 9 used, one item of size 5 passes, as 9 < 10, while two of size 1 make
    // 11 and fail. An empty list is treated like a single item.
    if (items.size() < 2)
        return CurrentSize() < Capacity;
    return std::accumulate(items.begin(), items.end(), CurrentSize(),
                           [](int sum, const ItemPtr& item) { return sum + item->Size; }) <= Capacity;
}

void Inventory::SetOrder(const std::vector<std::string>& itemOrder) {
    // Everything before this mark is already in place. Unknown ids are skipped, and an id named
    // twice isn't found again. Swapping can shuffle the unnamed items: A B C ordered by C becomes
    // C B A.
    auto front = Items.begin();
    for (const std::string& id : itemOrder) {
        const auto found = std::find_if(front, Items.end(), [&](const ItemPtr& item) { return item->Id == id; });
        if (found != Items.end())
            std::iter_swap(front++, found);
    }
}

void Inventory::Request() {
    if (State != InventoryState::Invalid || Type == InventoryType::Player)  // the player's own comes unasked
        return;
    auto& server = Connections::Frontend();
    if (Type == InventoryType::Artifact)
        server.Ask(Messages::GetInventory{Messages::PropKey{OwnerId, OwnerPosition}})
            .On<Messages::Error>([owner = OwnerId](const Messages::Error&) { CloseRefused(owner); });
    else if (Type == InventoryType::Pet)
        server.Ask(Messages::GetPetInventory{OwnerId});
    else
        server.Ask(Messages::GetWarehouse{OwnerId, OwnerPosition});
    // From here on further calls return at the top, until Reset makes the state Invalid again.
    State = InventoryState::Loading;
}

bool Inventory::CheckEnableUseType(const ItemDataList& selectedItems, UseType useType) {
    const InventorySystem& inventories = InventorySystem::Instance();
    const Inventory& other = inventories.TrackingInventory();
    switch (useType) {
        case UseType::Taming:
        case UseType::Place:
            // An empty selection passes too.
            return selectedItems.size() < 2;
        case UseType::TakeOut:
            return inventories.PlayerInventory().CanPutIn(selectedItems);
        case UseType::PutIn:
            // Nothing has been asked about the other side yet, so its capacity says nothing and
            // can't be a reason to refuse.
            if (other.State == InventoryState::Invalid)
                return true;
            return !other.IsBroken && (other.Type == InventoryType::Warehouse || other.CanPutIn(selectedItems));
        default:
            return true;
    }
}
}
