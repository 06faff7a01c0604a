#pragma once

#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Ref.h"
#include "market/Commodity.h"
#include "messages/items/Products.h"

namespace R7Network {
class ReplyMessageHandlerRegistrar;
}

namespace Logic::Market {

class SearchOption;

// Which products a list holds. What buyers look at has the fee in the price; sellers see what they asked for.
enum class ProductType { Searched, Registered, Purchased, Sold, Expired, Favorites };

// What the next page is asked for with.
struct RequestOption {
    ProductType Type = ProductType::Searched;
    Messages::SortCondition Condition{.Field = Shared::Market::ProductSortField::Price};
    int Index = 0;           // so many products were asked for
    bool NoMore = false;     // the server has no others
    bool IsLoading = false;  // a page is on its way
};

// One list of products on the island market, fetched a page at a time.
class Commodities : public engine::Referable {
public:
    engine::Signal<> GoodsListUpdated;
    engine::Signal<bool> OnRequestGoodsList;  // whether it begins anew

    RequestOption Request;
    std::vector<CommodityPtr> Goods;
    const Market::SearchOption* SearchOption = nullptr;  // of lists that were searched

    void Reset();
    void Get(bool reset);  // asks for the next page, or for the first one again
    R7Network::ReplyMessageHandlerRegistrar CreateGetProductMessage(ProductType type,
                                                                    const Messages::SortCondition& condition,
                                                                    int pageIndex) const;
    static bool IsIncludeFee(ProductType type);
    void OnResult(const Messages::Products& products, bool includeFee);

    // What the player does with a product of this list. It leaves the list when the server agrees.
    void Buy(const CommodityPtr& item);
    void Unregister(const CommodityPtr& item);  // off the market
    void Withdraw(const CommodityPtr& item);    // back into the bag, after it has expired

private:
    using Action = void (*)(const std::string& id, std::function<void(bool)> onResult);
    void Ask(const CommodityPtr& item, Action action);
    void OnFailure(int index);
};
}
