/*
 * Declares the market messages that change listings or report on them: registering, buying, taking
 * back, state changes and payments. Once an item is listed, the requests name the listing by
 * ProductId and not by the item's id.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "net/ServerText.h"
#include "shared/Market.h"

namespace Messages {

struct BuyProduct {
    std::string ProductId;
    std::vector<std::string> PaymentIds;
    REFLECTED_MESSAGE(2071)
};

// Puts items on the market, each as a listing of its own, for some seconds.
struct RegisterMultipleProducts {
    std::vector<std::string> ItemIds;
    // Price of one listing, not of the lot: three items at 100 make three listings of 100 each.
    std::int64_t EachPrice = 0;
    float Duration = 0;
    REFLECTED_MESSAGE(82309)
};

// Lists a single item; its price and duration have the same types as in RegisterMultipleProducts.
struct RegisterProduct {
    std::string ItemId;
    std::int64_t Price = 0;
    float Duration = 0;
    REFLECTED_MESSAGE(2069)
};

// Takes a listing off the market.
struct UnregisterProduct {
    std::string ProductId;
    REFLECTED_MESSAGE(2070)
};

// Takes back what did not sell.
struct WithdrawProduct {
    std::string ProductId;
    REFLECTED_MESSAGE(2085)
};

struct ProductSold {
    Messages::Item Item;
    std::int64_t Price = 0;
    REFLECTED_MESSAGE(2427)
};

struct ProductStateUpdated {
    std::string ProductId;
    Shared::Market::ProductState State = Shared::Market::ProductState::Invalid;
    REFLECTED_MESSAGE(5120)
};

struct MarketCollectPayment {
    std::string ProductId;
    REFLECTED_MESSAGE(5101)
};

// Needs no ids, unlike MarketCollectPayment, which names one product.
struct MarketCollectAllPayments {
    REFLECTED_MESSAGE(5102)
};

struct MarketCollectablePaymentExists {
    bool Exists = false;
    REFLECTED_MESSAGE(5110)
};

struct MarketPaymentReceived {
    // Only one name is sent, however many items ItemCount gives.
    OptionalServerText FirstItemName;
    std::int32_t ItemCount = 0;
    std::int64_t TotalPrice = 0;
    REFLECTED_MESSAGE(5130)
};
}
