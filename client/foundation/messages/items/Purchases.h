#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "net/ServerText.h"

namespace Messages {

struct ItemPurchaseContent {
    Messages::Item Item;
    REFLECTED_MESSAGE(71294574)
};

struct EmotionPurchaseContent {
    std::string Emotion;
    REFLECTED_MESSAGE(71294575)
};

struct PurchaseContent {
    REFLECTED
};

// Something bought in the shop, which waits in the purchases box until it is accepted or expires.
struct Purchase {
    std::string Id;
    std::string CommodityId;
    double PurchasedAt = 0;
    std::optional<double> AcceptedAt;
    double ExpiresAt = 0;
    std::variant<std::monostate, ItemPurchaseContent, EmotionPurchaseContent> Content;
    REFLECTED_MESSAGE(510399)
};

// What one buy has brought.
struct Purchased {
    std::vector<Purchase> Purchases;
    REFLECTED_MESSAGE(856711)
};

struct GetPurchases {
    REFLECTED_MESSAGE(510397)
};

// Everything in the purchases box.
struct Purchases {
    std::vector<Purchase> _Purchases;
    REFLECTED_MESSAGE(510398)
};

struct AcceptPurchase {
    std::string PurchaseId;
    REFLECTED_MESSAGE(5247809)
};

struct AcceptAllPurchases {
    REFLECTED_MESSAGE(5247810)
};

struct PurcasesAccepted {
    std::int32_t TotalCount = 0;
    std::int32_t AcceptedCount = 0;
    std::vector<OptionalServerText> Errors;
    REFLECTED_MESSAGE(5247811)
};
}
