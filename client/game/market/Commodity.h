#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "items/ItemData.h"
#include "shared/Economy.h"
#include "shared/Market.h"

namespace Messages {
struct Product;
}

namespace Logic::Market {

// A listing on the island market, as the server last told of it. Times are the server's.
class Commodity {
public:
    static constexpr std::int64_t HighestPrice = 999'999'999'999;

    std::string Id;
    std::string RegionId;  // the island on which it is listed
    Logic::Item::ItemDataList Items;
    double DeletesAt = 0;
    double RegisteredAt = 0;
    double ExpireAt = 0;
    std::optional<double> PurchasedAt;
    std::int64_t FinalPrice = 0;  // what buyers pay, or what the seller asked for: see Commodities
    Shared::Economy::Currency CurrencyType = Shared::Economy::Currency::Invalid;
    Shared::Market::ProductState State = Shared::Market::ProductState::Invalid;

    void Set(const Messages::Product& product, bool includeFee);
    Logic::Item::ItemPtr GetItem() const { return Items.empty() ? nullptr : Items.front(); }

    // Whether the server is being asked to do something with it. An answer can get lost, so after some seconds the
    // player may ask again.
    bool IsWaiting();
    void SetToWait();
    void Responsed() { _requestAt.reset(); }

private:
    std::optional<float> _requestAt;  // game time
};

using CommodityPtr = std::shared_ptr<Commodity>;
}
