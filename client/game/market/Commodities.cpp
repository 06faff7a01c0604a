/*
 * Fills one product list page by page and passes on what the player does with its entries. Get
 * picks a request by type, moves Request.Index on and hands the reply to MarketSystem; the answer
 * ends in OnResult, which merges products into Goods, or in OnFailure, which rolls the index back.
 * Both clear IsLoading, which until then keeps a second page from being asked for. Buy, Unregister
 * and Withdraw share Ask, which marks the item as waiting and removes it once the request
 * succeeds.
 */
#include "market/Commodities.h"

#include <algorithm>
#include <stdexcept>

#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "login/OptionSystem.h"
#include "market/MarketSystem.h"
#include "market/SearchOption.h"
#include "ui/UIManager.h"

using R7Network::ReplyMessageHandlerRegistrar;

namespace Logic::Market {

void Commodities::Reset() {
    Goods.clear();
    Request.Index = 0;
    Request.NoMore = Request.IsLoading = false;
}

void Commodities::Get(bool reset) {
    // Reset also clears IsLoading and NoMore, so starting anew gets past the check below even
    // while a page is on its way.
    if (reset)
        Reset();
    if (Request.NoMore || Request.IsLoading)
        return;
    // Counts products, not pages: with a limit of 20 the first call skips 0 and leaves Index at
    // 20, the next skips 20.
    const int skip = std::exchange(Request.Index, Request.Index + OptionSystem::GetMarketSearchLimit());
    Request.IsLoading = true;
    UIManager::ShowLoadingIcon(!reset);
    OnRequestGoodsList(reset);
    const auto reply = CreateGetProductMessage(Request.Type, Request.Condition, skip);
    // The fee rule is settled when asking, since Request.Type may change before the answer comes.
    const auto onProducts = [self = engine::Ref<Commodities>(this), includeFee = IsIncludeFee(Request.Type),
                             skip](const Messages::Products* products) {
        if (!self)
            return;
        if (products)
            self->OnResult(*products, includeFee);
        else
            self->OnFailure(skip);
    };
    MarketSystem::Instance().GetProducts(reply, onProducts);
}

ReplyMessageHandlerRegistrar Commodities::CreateGetProductMessage(ProductType type,
                                                                  const Messages::SortCondition& condition,
                                                                  int pageIndex) const {
    switch (type) {
        case ProductType::Searched: {
            Messages::SearchProducts message = (SearchOption ? *SearchOption : Market::SearchOption()).ToMessage();
            message.Sort = condition;
            message.Skip = pageIndex;
            return MarketSystem::Ask(message);
        }
        case ProductType::Registered:
            return MarketSystem::Ask(Messages::GetRegisteredProducts{condition, pageIndex});
        case ProductType::Purchased:
            return MarketSystem::Ask(Messages::GetPurchasedProducts{condition, pageIndex});
        case ProductType::Sold:
            return MarketSystem::Ask(Messages::GetSoldProducts{condition, pageIndex});
        case ProductType::Expired:
            return MarketSystem::Ask(Messages::GetExpiredProducts{condition, pageIndex});
        case ProductType::Favorites:
            return MarketSystem::Ask(Messages::GetFavoriteProducts{});
    }
    throw std::invalid_argument("type");
}

// With a price of 1000 and a fee of 50, a Searched product gets 1050 and a Sold one 1000.
bool Commodities::IsIncludeFee(ProductType type) {
    switch (type) {
        case ProductType::Searched:
        case ProductType::Purchased:
        case ProductType::Favorites:
            return true;
        case ProductType::Registered:
        case ProductType::Sold:
        case ProductType::Expired:
            return false;
    }
    throw std::invalid_argument("type");
}

void Commodities::OnResult(const Messages::Products& products, bool includeFee) {
    Request.IsLoading = false;
    UIManager::ShowLoadingIcon(false);
    bool isAnyNew = false;
    for (const Messages::Product& product : products._Products) {
        // Pages can overlap when the market changes between requests; a known Id updates the
        // existing object, so pointers held elsewhere stay current.
        const auto known = std::ranges::find(Goods, product.Id, [](const CommodityPtr& item) { return item->Id; });
        const bool isNew = known == Goods.end();
        const CommodityPtr& item = isNew ? Goods.emplace_back(std::make_shared<Commodity>()) : *known;
        item->Set(product, includeFee);
        isAnyNew |= isNew;
    }
    // The first page without anything new sets NoMore and still signals, so listeners hear of an
    // empty list too; a further one returns silently.
    if (!isAnyNew && std::exchange(Request.NoMore, true))
        return;
    GoodsListUpdated();
}

// The page can be asked for again.
void Commodities::OnFailure(int index) {
    Request.Index = index;
    Request.IsLoading = false;
    UIManager::ShowLoadingIcon(false);
    GoodsListUpdated();
}

void Commodities::Buy(const CommodityPtr& item) {
    if (!item || WalletExtension::GetBalance(InventorySystem::Wallet(), item->CurrencyType) < item->FinalPrice)
        return;
    Ask(item, &MarketSystem::BuyCommodity);
}

void Commodities::Unregister(const CommodityPtr& item) {
    Ask(item, &MarketSystem::UnregisterCommodity);
}

void Commodities::Withdraw(const CommodityPtr& item) {
    Ask(item, &MarketSystem::WithdrawCommodity);
}

void Commodities::Ask(const CommodityPtr& item, Action action) {
    if (!item || item->IsWaiting())
        return;
    item->SetToWait();
    // Holding item keeps it alive until the answer, even if Reset drops it from Goods.
    action(item->Id, [self = engine::Ref<Commodities>(this), item, action](bool isDone) {
        item->Responsed();
        if (self && !isDone)
            self->Get(true);  // somebody else may have been faster
        // Erasing compares pointers: after a reset the same product is a new object, so nothing is
        // erased and no signal is sent.
        if (!self || !isDone || std::erase(self->Goods, item) == 0)
            return;
        if (action == &MarketSystem::WithdrawCommodity && self->Goods.empty())
            MarketSystem::Instance().GetExpiredProduct();
        self->GoodsListUpdated();
    });
}
}
