#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "shared/Economy.h"
#include "shared/Market.h"

namespace Messages {

struct SortCondition {
    Shared::Market::ProductSortField Field = Shared::Market::ProductSortField::Invalid;
    bool Ascending = false;
    REFLECTED
};

struct PriceRangePredicate {
    std::optional<std::int64_t> Min;
    std::optional<std::int64_t> Max;
    Shared::Economy::Currency Currency = Shared::Economy::Currency::Invalid;
    REFLECTED
};

struct RangePredicate {
    std::optional<std::int32_t> Min;
    std::optional<std::int32_t> Max;
    REFLECTED
};

// One listing on the market. `Price` goes to the seller; the buyer pays `Fee` on top.
struct Product {
    std::string Id;
    std::string RegionId;
    double ListedAt = 0;
    double ExpiresAt = 0;
    double DeletesAt = 0;
    std::optional<double> PurchasedAt;
    std::int64_t Price = 0;
    std::int64_t Fee = 0;
    Shared::Economy::Currency Currency = Shared::Economy::Currency::Invalid;
    std::vector<Item> Items;
    Shared::Market::ProductState State = Shared::Market::ProductState::Invalid;
    std::int32_t Level = 0;
    float Durability = 0;
    REFLECTED
};

// Answers every request for a list of products.
struct Products {
    std::vector<Product> _Products;
    REFLECTED_MESSAGE(5100)
};

// Each inner list of `NestedTags` is one filter; any of its tags will do.
struct SearchProducts {
    std::optional<std::string> ItemName;
    std::optional<std::string> PrototypeId;
    std::vector<std::vector<std::string>> NestedTags;
    std::optional<std::string> Category;
    std::vector<std::string> SubCategories;
    std::optional<PriceRangePredicate> Price;
    std::optional<RangePredicate> Level;
    SortCondition Sort;
    std::int32_t Skip = 0;
    REFLECTED_MESSAGE(5016)
};

// The player's own lists: listed, sold, bought and run out.
struct GetRegisteredProducts {
    std::optional<SortCondition> Sort;
    std::int32_t Skip = 0;
    REFLECTED_MESSAGE(5011)
};

struct GetSoldProducts {
    std::optional<SortCondition> Sort;
    std::int32_t Skip = 0;
    REFLECTED_MESSAGE(5012)
};

struct GetPurchasedProducts {
    std::optional<SortCondition> Sort;
    std::int32_t Skip = 0;
    REFLECTED_MESSAGE(5013)
};

struct GetExpiredProducts {
    std::optional<SortCondition> Sort;
    std::int32_t Skip = 0;
    REFLECTED_MESSAGE(5015)
};

// Has no type code, so it cannot be sent.
struct GetPersonalProducts {
    std::optional<SortCondition> Sort;
    std::int32_t Skip = 0;
    REFLECTED
};

struct GetSimilarProducts {
    std::string PrototypeId;
    std::int32_t Level = 0;
    std::vector<std::string> MajorTags;
    std::optional<std::int32_t> Limit;
    REFLECTED_MESSAGE(5008)
};

struct GetFavoriteProducts {
    REFLECTED_MESSAGE(179238)
};

struct AddToFavoriteProducts {
    std::string ProductId;
    REFLECTED_MESSAGE(123482)
};

struct RemoveFromFavoriteProducts {
    std::string ProductId;
    REFLECTED_MESSAGE(423809)
};
}
