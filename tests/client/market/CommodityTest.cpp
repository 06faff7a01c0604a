/*
 * Checks the small calculations behind the shop: reading what a commodity contains, its discount,
 * the moments written in documents, the period of a banner and the easing of a camera. They need
 * neither a screen nor a server. Input that cannot be understood is expected to give an empty
 * result or to be skipped, and not to stop the reading.
 */
#include "market/shop/Commodity.h"

#include <gmock/gmock.h>
#include <rapidjson/document.h>

#include "core/DateTimeOffset.h"
#include "core/Times.h"
#include "gamedata/Commodities.h"
#include "market/cutscenes/StageParts.h"
#include "market/shop/PromotionBanners.h"

namespace {

using Logic::Shop::Commodity;
using Logic::Shop::CommodityContents;
using testing::ElementsAre;

CommodityContents Read(const char* text) {
    rapidjson::Document document;
    document.Parse(text);
    return CommodityContents(document);
}

TEST(Commodity, ContentsOfManyForms) {
    // Entries are judged one by one. The axe is complete and becomes an item, the bow lacks level
    // and count and is dropped, the list with "photo" becomes a random box, and the 7 is ignored.
    // The amount "many" is dropped too, and the unknown key "later" does no harm.
    const CommodityContents package = Read(R"({
        "items": [{"prototype_id": "axe", "level": 3, "count": 2}, {"prototype_id": "bow"}, ["photo", 1, 0.5], 7],
        "money": [[300, 2], ["many", 2]], "status_effects": [["blessing", 7]], "motions": ["bow"], "later": 1})");
    ASSERT_EQ(package.Items.size(), 1u);
    EXPECT_EQ(package.Items[0].Count, 2);
    ASSERT_EQ(package.RandomBoxList.size(), 1u);
    EXPECT_EQ(package.RandomBoxList[0].PrototypeId, "photo");
    ASSERT_EQ(package.Money.size(), 1u);
    EXPECT_EQ(package.Money[0].Amount, 300);
    ASSERT_EQ(package.StatusEffects.size(), 1u);
    EXPECT_THAT(package.Motions, ElementsAre("bow"));
    EXPECT_EQ(Read(R"([{"prototype_id": "axe", "level": 3, "count": 2}])").Items.size(), 1u) << "the list alone";
    EXPECT_FALSE(Read("\"nothing\"").HasContents());
}

TEST(Commodity, PricesAndDiscounts) {
    Yaml::Commodity record;
    record.PriceAmount = 75;
    record.OriginalPriceAmount = 100;
    // The rate is the part taken off: (100 - 75) / 100 = 0.25. An original price of zero gives no
    // discount, as there is nothing to divide by.
    EXPECT_FLOAT_EQ(Commodity("a", record).DiscountRate, 0.25f);
    record.OriginalPriceAmount = 0;
    EXPECT_FLOAT_EQ(Commodity("a", record).DiscountRate, 0);
    EXPECT_TRUE(Commodity("a", Yaml::Commodity()).Currency.empty()) << "without a price";
}

TEST(Commodity, MomentsOfDocuments) {
    EXPECT_EQ(ParseDateTimeOffset("1970-01-02T00:00:30Z"), 86'430);
    // Nine o'clock at +09:00 is midnight in UTC, exactly one day or 86,400 seconds after the
    // epoch. Below, 20:30 at -03:30 is the same moment, written without a colon in the offset.
    EXPECT_EQ(ParseDateTimeOffset("1970-01-02T09:00:00+09:00"), 86'400);
    EXPECT_EQ(ParseDateTimeOffset("1970-01-01T20:30-0330"), 86'400);
    EXPECT_EQ(ParseDateTimeOffset("1970-01-02"), 86'400);
    // Each text must fail as a whole: a day or hour that does not exist, an offset without digits
    // and trailing characters are not rounded or cut off.
    for (const char* text : {"", "soon", "2026-02-30", "2026-01-01T25:00", "2026-01-01T10:00+", "2026-01-01 ?"})
        EXPECT_EQ(ParseDateTimeOffset(text), std::nullopt) << text;
}

TEST(PromotionBanner, HasItsTime) {
    const auto isShown = [](std::string from, std::string to) {
        return UI::Shop::PromotionBannerList::IsShowPeriod({.StartAt = std::move(from), .EndAt = std::move(to)});
    };
    // An empty moment leaves that side of the period open.
    EXPECT_TRUE(isShown("", ""));
    EXPECT_FALSE(isShown("2999-01-01T00:00:00Z", ""));
    EXPECT_FALSE(isShown("", "1999-01-01T00:00:00Z"));
}

TEST(CameraWiggle, IsSlowAtBothEnds) {
    using Cutscene::CameraWiggle;
    EXPECT_FLOAT_EQ(CameraWiggle::InOut(0), 0);
    EXPECT_FLOAT_EQ(CameraWiggle::InOut(1), 1);
    EXPECT_FLOAT_EQ(CameraWiggle::InOut(0.5f), 0.5f);
    // Below the linear value near the start and above it near the end, which together mean a slow
    // beginning and a slow finish.
    EXPECT_LT(CameraWiggle::InOut(0.1f), 0.1f);
    EXPECT_GT(CameraWiggle::InOut(0.9f), 0.9f);
}
}
