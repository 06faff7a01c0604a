/*
 * Registers the fields of the market listings and of the requests that search, list or mark them
 * as favourites.
 */
#include "messages/items/Products.h"

#include "net/WireTypes.h"

namespace Messages {

// This and the two range types have no message number and are sent as parts of the requests;
// either bound of a range may be absent.
REFLECT(SortCondition, Field, Ascending)
REFLECT(PriceRangePredicate, Min, Max, Currency)
REFLECT(RangePredicate, Min, Max)
REFLECT(Product, Id, RegionId, ListedAt, ExpiresAt, DeletesAt, PurchasedAt, Price, Fee, Currency, Items, State, Level,
        Durability)
REFLECT(Products, _Products)
REFLECT(SearchProducts, ItemName, PrototypeId, NestedTags, Category, SubCategories, Price, Level, Sort, Skip)
REFLECT(GetRegisteredProducts, Sort, Skip)
REFLECT(GetSoldProducts, Sort, Skip)
REFLECT(GetPurchasedProducts, Sort, Skip)
REFLECT(GetExpiredProducts, Sort, Skip)
REFLECT(GetPersonalProducts, Sort, Skip)
REFLECT(GetSimilarProducts, PrototypeId, Level, MajorTags, Limit)
REFLECT_EMPTY(GetFavoriteProducts)
REFLECT(AddToFavoriteProducts, ProductId)
REFLECT(RemoveFromFavoriteProducts, ProductId)
}
