/*
 * Describes the shop's catalogue to the reflection system. The contents of a commodity have no
 * fixed record, so a hand-written form keeps their JSON as a document behind a shared pointer. The
 * TypeMaker that hands out this form has to stand before the REFLECT of Commodity, whose Contents
 * and DailyContents use it.
 */
#include "gamedata/Commodities.h"

#include <rapidjson/document.h>

#include "engine/types/Json.h"
#include "gamedata/RecordTypes.h"

using Yaml::Commodity;

namespace {
// Print tells only whether there are contents, not what they are. Copy copies the pointer, so both
// commodities then share one document, which is const.
constexpr engine::CustomForm RawContentsForm{
    .Print = [](std::string& text,
                const void* value) { text += *static_cast<const Commodity::RawContents*>(value) ? "{...}" : "null"; },
    .ReadJson =
        [](const rapidjson::Value& json, void* value, const engine::JsonOptions&) {
            // Tested before the assignment, so a refused number, string or null leaves the former
            // contents in place.
            if (!json.IsObject() && !json.IsArray())
                throw engine::JsonError("expected an object or a list");
            *static_cast<Commodity::RawContents*>(value) = std::make_shared<engine::JsonDocument>(json);
        },
    .Copy =
        [](void* to, const void* from) {
            *static_cast<Commodity::RawContents*>(to) = *static_cast<const Commodity::RawContents*>(from);
        }};
}

template <>
struct engine::TypeMaker<Commodity::RawContents> {
    static constexpr Type Make() { return MakeCustom<Commodity::RawContents>("contents", RawContentsForm); }
};

namespace Yaml {

REFLECT(PromotionLink, MainText, SubText, Image, CommodityId, WebLink, StartAt, EndAt)
REFLECT(ContentDescriptions, Icon, IconColors, IconDescription, Text, VehicleEntityType, PreviewModelPath)
REFLECT(PeriodicCountsLimit, Days, Counts)
REFLECT(PurchaseLimit, MaxCount, IsShowPeriod, PurchaseStartsAt, PurchaseEndsAt, PeriodicCountsLimit)
REFLECT(Commodity, Type, Name, Icon, IconColors, Description, RecommendDescription, Contents, DailyContents, Warning,
        (Category, "ui_category"), Tags, PriceCurrency, PriceAmount, OriginalPriceAmount, GemAmount, CoinAmount,
        BonusMileage, Order, ContentDescriptions, PurchaseLimit, VoucherAmount, VoucherId)
REFLECT(Commodities, PromotionLinks, PostedCommodities, TestCommodities)
}
