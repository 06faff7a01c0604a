/*
 * Sends the player's market requests and hands answers back through callbacks, while news the
 * server sends unasked goes out through signals. OnCreate connects those; once the session is
 * ready, the expired products and the favourites are fetched. Product lists and favourites go
 * through AwaitLatest, each with its own counter, so that an answer overtaken by a newer request
 * is dropped. Buying, unregistering and withdrawing use SendAndTell, which reports only success or
 * failure. The categories are built from the item prototypes when the main scene has loaded.
 */
#include "market/MarketSystem.h"

#include <algorithm>

#include "core/Session.h"
#include "gamedata/Constants.h"
#include "gamedata/Prototypes.h"
#include "items/ItemUtil.h"
#include "login/OptionSystem.h"
#include "messages/items/Products.h"
#include "messages/items/Trade.h"

using R7Network::Packet;
using Shared::Region::Role;

namespace {

// One counter for each kind of request: an answer counts when nothing has been asked for since.
void AwaitLatest(MarketSystem& system, const MarketSystem::Registrar& reply, int& latest,
                 MarketSystem::OnProducts onResult) {
    // If requests 1 and 2 are out, latest is 2: answer 1 is dropped without calling onResult,
    // answer 2 is passed on. The counter is held by reference, so it must outlive the reply
    // handlers.
    const int sequence = ++latest;
    const auto answer = [&latest, sequence, onResult = std::move(onResult)](const Messages::Products* products) {
        if (sequence == latest)
            onResult(products);
    };
    // Any reply other than a product list counts as failure and becomes null.
    reply.On<Messages::Products>(system, [answer](const Messages::Products& products) { answer(&products); })
        .Rest(system, [answer](const Packet&) { answer(nullptr); });
}

template <class T>
void SendAndTell(const T& message, MarketSystem::OnResult onResult) {
    MarketSystem::Send(message).All([onResult = std::move(onResult)](const Packet& reply) {
        if (onResult)
            onResult(Packet::IsSuccess(reply));
    });
}
}

void MarketSystem::OnCreate() {
    auto& server = Connections::Frontend();
    server.On<Messages::MarketCollectablePaymentExists>(
        *this, [this](const Messages::MarketCollectablePaymentExists& message) {
            // Stored before signalling, so listeners that ask HasCollectiblePayment get the new
            // value.
            _hasCollectiblePayment = message.Exists;
            OnProductCollectiblePaymentExists(message.Exists);
        });
    server.On<Messages::ProductSold>(*this, [this](const Messages::ProductSold& sold) { OnProductSold(sold); });
    server.On<Messages::MarketPaymentReceived>(
        *this, [this](const Messages::MarketPaymentReceived& received) { OnProductPaymentReceived(received); });
    server.On<Messages::ProductStateUpdated>(
        *this, [this](const Messages::ProductStateUpdated& updated) { OnProductStateUpdated(updated); });
    Session::MainSceneLoaded.Add(*this, &MarketSystem::InitMarketCategoires);
    Session::AddOnReady(*this, &MarketSystem::OnReady);
}

bool MarketSystem::IsOnline() {
    return OptionSystem::IsMarketEnabled();
}

void MarketSystem::OnReady() {
    GetExpiredProduct();
    GetFavoriteProduct();
}

void MarketSystem::SetProductsHandler(const Registrar& reply, OnProducts onResult) {
    // Offline, the callback gets null at once, before this returns, and the counter stays as it
    // is.
    if (IsOnline())
        AwaitLatest(*this, reply, _sequenceCount, std::move(onResult));
    else
        onResult(nullptr);
}

void MarketSystem::GetExpiredProduct() {
    // Takes no sequence number, so it doesn't displace a list being waited for; another kind of
    // reply leaves the flag unchanged.
    Ask(Messages::GetExpiredProducts{}).On<Messages::Products>(*this, [this](const Messages::Products& products) {
        _hasExpired.Set(!products._Products.empty());
    });
}

// --- Favourites

void MarketSystem::AwaitFavorites(const Registrar& reply, OnProducts onResult) {
    if (IsOnline())
        AwaitLatest(*this, reply, _favoritesSequenceCount, std::move(onResult));
    else
        onResult(nullptr);
}

void MarketSystem::SetFavorites(const Messages::Products& products) {
    // An empty set still counts as loaded: even with no favourites, IsFavoriteSystemOnline is true
    // from here on.
    _favoritesIds.emplace();
    for (const Messages::Product& product : products._Products)
        _favoritesIds->insert(product.Id);
}

void MarketSystem::GetFavoriteProduct(std::function<void()> onResult) {
    if (IsFavoriteSystemOnline()) {
        if (onResult)
            onResult();
        return;
    }
    // On failure the set stays unset, so a later call asks again; onResult runs all the same.
    AwaitFavorites(Ask(Messages::GetFavoriteProducts{}),
                   [this, onResult = std::move(onResult)](const Messages::Products* products) {
                       if (products)
                           SetFavorites(*products);
                       if (onResult)
                           onResult();
                   });
}

void MarketSystem::ToggleFavorite(const std::string& commodityId, OnFavorite favoriteAdded) {
    if (!IsFavoriteSystemOnline())
        return;
    const bool isAdded = !IsFavorite(commodityId);
    const Registrar reply = isAdded ? Send(Messages::AddToFavoriteProducts{commodityId})
                                    : Send(Messages::RemoveFromFavoriteProducts{commodityId});
    // A successful answer carries the whole list, which replaces the set. On failure the callback
    // gets the unchanged state: adding a product that isn't marked reports false, false.
    AwaitFavorites(reply, [=, this](const Messages::Products* products) {
        if (products)
            SetFavorites(*products);
        favoriteAdded(products != nullptr, products ? isAdded : IsFavorite(commodityId), commodityId);
    });
}

// --- Selling and buying

void MarketSystem::RegisterCommodity(const Logic::Item::ItemDataList& items, std::int64_t price, float duration) {
    Send(Messages::RegisterMultipleProducts{Logic::Item::Util::ItemsToIds(items), price, duration});
}

void MarketSystem::BuyCommodity(const std::string& id, OnResult onResult) {
    SendAndTell(Messages::BuyProduct{id}, [onResult = std::move(onResult)](bool isDone) {
        // The signal goes out before the caller's own callback, and only for a purchase that
        // succeeded.
        if (isDone && HasInstance())
            Instance().SuccessItemBuy();
        if (onResult)
            onResult(isDone);
    });
}

void MarketSystem::UnregisterCommodity(const std::string& id, OnResult onResult) {
    SendAndTell(Messages::UnregisterProduct{id}, std::move(onResult));
}

void MarketSystem::WithdrawCommodity(const std::string& id, OnResult onResult) {
    SendAndTell(Messages::WithdrawProduct{id}, std::move(onResult));
}

double MarketSystem::GetMarketListingFeeRate() {
    const auto& constants = Yaml::Constants::Instance();
    if (!constants)
        return 0;
    const Role role = Session::Region.Role();
    return role == Role::Rural || role == Role::Urban ? constants->Market.StableRegionListingFeeRate
                                                      : constants->Market.UnstableRegionListingFeeRate;
}

// --- The shelves

void MarketSystem::InitMarketCategoires() {
    const auto& prototypes = Yaml::PrototypeYaml::Instance();
    if (Session::IsPrologueMode() || !prototypes)
        return;
    engine::OrderedMap<std::string, std::vector<std::string>> categories;
    for (const auto& [id, variants] : *prototypes)
        for (const Yaml::Prototype& prototype : variants) {
            if (prototype.Category.empty())
                continue;
            // Creates the entry even if the prototype has no sub-categories, so Subs may end up
            // empty.
            std::vector<std::string>& subs = categories[prototype.Category];
            // Several prototypes can name the same sub-category; a linear search keeps each once,
            // in the order first met.
            for (const std::string& sub : prototype.SubCategories)
                if (!sub.empty() && std::ranges::count(subs, sub) == 0)
                    subs.push_back(sub);
        }
    // Can run again when the main scene is loaded anew, so old entries must go first.
    _categories.clear();
    for (const auto& [id, subs] : categories) {
        Category& category = _categories.emplace_back(Category{Category::Main(id), {}});
        for (const std::string& sub : subs)
            category.Subs.emplace_back(sub);
    }
}
