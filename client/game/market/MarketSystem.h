#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "core/Observable.h"
#include "items/ItemData.h"
#include "market/Category.h"
#include "net/Connections.h"

namespace Messages {
struct MarketPaymentReceived;
struct ProductSold;
struct ProductStateUpdated;
struct Products;
}

// The island market, where players sell things to each other. All its requests go through here: while the server has
// switched the market off, none is sent.
class MarketSystem : public GameSystem<MarketSystem> {
public:
    using Category = Logic::Market::Category;
    using Registrar = R7Network::ReplyMessageHandlerRegistrar;
    using OnProducts = std::function<void(const Messages::Products*)>;  // null when there is no list
    using OnResult = std::function<void(bool isDone)>;

    static constexpr float RegistrationLimitedDurability = 0.9f;  // what is more worn can't be sold

    engine::Signal<> SuccessItemBuy;
    engine::Signal<bool> OnProductCollectiblePaymentExists;
    engine::Signal<const Messages::ProductSold&> OnProductSold;
    engine::Signal<const Messages::MarketPaymentReceived&> OnProductPaymentReceived;
    engine::Signal<const Messages::ProductStateUpdated&> OnProductStateUpdated;

    template <class T>
    static Registrar Send(const T& message) {
        return IsOnline() ? Connections::Frontend().Send(message) : Registrar::Empty;
    }
    template <class T>
    static Registrar Ask(const T& message) {
        return IsOnline() ? Connections::Frontend().Ask(message) : Registrar::Empty;
    }

    // Waits for a list. Only the list asked for last is handed on: a player who asks twice wants the second.
    void GetProducts(const Registrar& reply, OnProducts onResult) { SetProductsHandler(reply, std::move(onResult)); }
    void SetProductsHandler(const Registrar& reply, OnProducts onResult);
    int IssueNewSequence() { return ++_sequenceCount; }

    void GetExpiredProduct();  // looks whether something waits to be taken back
    Utils::Observable<bool>& HasExpired() { return _hasExpired; }
    bool HasCollectiblePayment() const { return _hasCollectiblePayment; }

    // What the player has marked. Nothing can be marked before the list is there.
    void GetFavoriteProduct(std::function<void()> onResult = {});
    bool IsFavoriteSystemOnline() const { return _favoritesIds.has_value(); }
    bool IsFavorite(std::string_view commodityId) const {
        return _favoritesIds && _favoritesIds->contains(commodityId);
    }
    using OnFavorite = std::function<void(bool isDone, bool isFavorite, const std::string& commodityId)>;
    void ToggleFavorite(const std::string& commodityId, OnFavorite favoriteAdded);

    // Each item becomes a listing of its own, at that price, for so many seconds.
    static void RegisterCommodity(const Logic::Item::ItemDataList& items, std::int64_t price, float duration);
    static void BuyCommodity(const std::string& id, OnResult onResult);
    static void UnregisterCommodity(const std::string& id, OnResult onResult);
    static void WithdrawCommodity(const std::string& id, OnResult onResult);

    static double GetMarketListingFeeRate();  // a share of the price, which depends on the island

    const std::vector<Category>& CategoryYamlData() const { return _categories; }
    void InitMarketCategoires();

    void OnCreate() override;

private:
    static bool IsOnline();
    void OnReady();
    void SetFavorites(const Messages::Products& products);
    void AwaitFavorites(const Registrar& reply, OnProducts onResult);

    int _sequenceCount = 0;           // of the list asked for last
    int _favoritesSequenceCount = 0;  // the same for the favourites, which nobody else's list may outrun
    Utils::Observable<bool> _hasExpired;
    std::optional<std::set<std::string, std::less<>>> _favoritesIds;
    std::vector<Category> _categories;
    bool _hasCollectiblePayment = false;
};
