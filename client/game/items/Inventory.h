#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Point2.h"
#include "items/ItemData.h"
#include "items/UseType.h"
#include "text/CurrencyText.h"

namespace Logic::Item {

// Something that holds items: the player's bag, a chest, a pet's bag, a section of a warehouse. Only the inventory
// system changes it, when the server says so. It also knows how amounts of money are written.
class Inventory : public CurrencyText {
public:
    enum class InventoryType { Player, Artifact, Pet, Warehouse };
    enum class InventoryState { Invalid, Loading, Loaded };
    enum class InventoryMode { Normal, Exchange, Dead };  // how the window shows it
    using Currency = Shared::Economy::Currency;

    static constexpr std::string_view ClanFundIcon = "tstone_icon_clan";

    // By which tag an item can be used how.
    static const std::vector<std::pair<std::string_view, UseType>> ItemUseTable;

    std::string OwnerId;    // of what is being looked into; empty for the player
    Point2 OwnerPosition;   // the tile of a building; (-1, -1) for a pet
    bool IsBroken = false;  // nothing can be put in any more
    InventoryType Type = InventoryType::Player;
    ItemDataList Items;                                   // in the order in which they are shown
    int Capacity = 0;                                     // of a warehouse: of one section
    std::vector<std::string> StorableTags;                // what it accepts; empty for everything
    std::vector<std::pair<std::string, int>> Categories;  // the sections of a warehouse, with their used size
    int CategoryCapacity = 0;                             // how many there may be
    std::optional<std::string> SelectedCategory;          // the section whose items these are
    InventoryState State = InventoryState::Invalid;

    void Reset();  // it stays of the same type
    int CurrentSize() const;
    ItemPtr Find(std::string_view id) const;
    bool CanPutIn(const ItemDataList& items) const;
    void SetOrder(const std::vector<std::string>& itemOrder);  // the named ones come first
    void Request();                                            // asks the server once for what is in it
    void Requested() { State = InventoryState::Loaded; }       // the server has told

    // Whether this can be done with the items that the player picked.
    static bool CheckEnableUseType(const ItemDataList& selectedItems, UseType useType);
};
}
