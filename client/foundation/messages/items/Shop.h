#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"

namespace Messages {

struct GetCommodities {
    REFLECTED_MESSAGE(856700)
};

// Something on offer to this character: how often it can still be bought, and from when again, in server time.
struct CommodityInfo {
    std::string Id;
    std::optional<std::int32_t> PurchasableCount;
    std::optional<double> PurchasableAt;
    REFLECTED
};

struct Commodities {
    std::vector<CommodityInfo> CommodityInfos;
    REFLECTED_MESSAGE(856701)
};

struct PurchaseCommodity {
    std::string CommodityId;
    REFLECTED_MESSAGE(856710)
};

struct PurchaseCommodityWithVoucher {
    std::string CommodityId;
    REFLECTED_MESSAGE(841253)
};
}
