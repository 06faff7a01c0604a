#pragma once

#include <cstdint>

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Economy.h"
#include "shared/Purchaser.h"

namespace engine {
class JsonDocument;
}

namespace Yaml {

// A banner in the shop.
struct PromotionLink {
    Gettext MainText;
    Gettext SubText;
    std::string Image;
    std::string CommodityId;
    std::string WebLink;
    std::string StartAt;
    std::string EndAt;
    REFLECTED
};

// One line of what a commodity holds.
struct ContentDescriptions {
    std::string Icon;
    std::vector<std::string> IconColors;
    std::string IconDescription;
    Gettext Text;
    int VehicleEntityType = 0;
    std::string PreviewModelPath;
    REFLECTED
};

struct PeriodicCountsLimit {
    int Days = 0;
    int Counts = 0;
    REFLECTED
};

// How often a commodity can be bought, and when.
struct PurchaseLimit {
    int MaxCount = 0;  // 0: as often as one likes
    bool IsShowPeriod = false;
    std::string PurchaseStartsAt;
    std::string PurchaseEndsAt;
    Yaml::PeriodicCountsLimit PeriodicCountsLimit;
    REFLECTED
};

struct Commodity {
    // What the buyer gets, as the document has it: an object or a list, which the shop reads. May be null.
    using RawContents = std::shared_ptr<const engine::JsonDocument>;

    Shared::Purchaser::CommodityType Type{};
    Gettext Name;
    std::string Icon;
    std::vector<std::string> IconColors;
    Gettext Description;
    Gettext RecommendDescription;
    RawContents Contents;
    RawContents DailyContents;
    Gettext Warning;
    Shared::Purchaser::UICategory Category{};
    std::vector<Shared::Purchaser::Tags> Tags;
    Shared::Economy::Currency PriceCurrency{};
    std::int64_t PriceAmount = 0;
    std::int64_t OriginalPriceAmount = 0;
    std::int64_t GemAmount = 0;
    std::int64_t CoinAmount = 0;
    int BonusMileage = 0;
    int Order = 0;
    std::vector<Yaml::ContentDescriptions> ContentDescriptions;
    Yaml::PurchaseLimit PurchaseLimit;
    int VoucherAmount = 0;
    std::string VoucherId;
    REFLECTED
};

// The catalogue of the shop.
struct Commodities : Singleton<Commodities> {
    std::vector<PromotionLink> PromotionLinks;
    engine::OrderedMap<std::string, Commodity> PostedCommodities;
    engine::OrderedMap<std::string, Commodity> TestCommodities;
    REFLECTED
};
}
