/*
 * Compares world messages with the exact MessagePack bytes that stand for them. Writing goes
 * through PackedHex, reading through UnpackedHex, and Hex lets the expected bytes be spaced by
 * field. A message is an array with its fields in order, so a field that is added, moved or given
 * another type changes these strings. The last tests cover values the enums do not know and the
 * text form of a message that holds a secret.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/types/TextForm.h"
#include "messages/world/Chunk.h"
#include "messages/world/Coupon.h"
#include "messages/world/Fatigue.h"
#include "messages/world/PointOfInterest.h"
#include "messages/world/Points.h"
#include "messages/world/Region.h"
#include "messages/world/Statistics.h"
#include "messages/world/Storage.h"
#include "messages/world/Touch.h"
#include "messages/world/Travel.h"
#include "messages/world/Warp.h"
#include "messages/world/Weather.h"
#include "net/WireTypes.h"
#include "tests/client/messages/WireBytes.h"

namespace {

using namespace Messages;
using Shared::Ability::Basic;
using Shared::Region::Role;
using Shared::Survival::FatigueCategory;
using Kind = Shared::System::PointOfInterest;

TEST(WorldMessages, KeepTheLowBitsOfTilesAndChunks) {
    // 300 is 0x12c, and of a chunk's tile only the low byte 2c is written. TerrainDebug keeps the
    // same 300 whole, as cd 012c.
    EXPECT_EQ(PackedHex(SetChunk{{300, 5}}), "91922c05");
    EXPECT_EQ(PackedHex(TerrainDebug{{{{300, 5}, "camp"}}}), "918192cd012c05a463616d70");
    // The server may write a whole number where the field is a float: the integer 01 is read as
    // 1.0f.
    EXPECT_EQ(UnpackedHex<Messages::Weather>("92 a5 7261696e79 01").WeatherRatio, 1.0f);
}

TEST(WorldMessages, WriteTheKnownBytes) {
    EXPECT_EQ(PackedHex(ExplorePOI{{12, 34}, Kind::Crater, {}, {}, 501}), Hex("95 920c22 02 c0 c0 cd01f5"));
    // The two bytes go out under a2, the header of a two-byte string, and not under MessagePack's
    // binary type.
    EXPECT_EQ(PackedHex(SetStorageItem{"k", {1, 0xff}}), Hex("92 a16b a201ff"));
    EXPECT_EQ(PackedHex(FatigueVelocities{{{FatigueCategory::Hot, 0.5f}}, "hot"}), Hex("92 81 01ca3f000000 a3686f74"));
    EXPECT_EQ(PackedHex(WarpToPort{}), "90");
    EXPECT_EQ(PackedHex(RecommendRegion{"p", {3, 4}, Role::Urban, {}}), Hex("94 a170 920304 06 c0"));

    const Route paid{"r", Money{300, Shared::Economy::Currency::Gem}};
    // The 300 of the price is written as the signed d1 012c, while the 501 above was the unsigned
    // cd 01f5. A route without a price ends in c0.
    EXPECT_EQ(PackedHex(Routes{{{Role::Rural, {{"t", {true, {paid, {"s", {}}}}}}}}}),
              Hex("91 81 03 81 a174 92 c3 92 92a17292d1012c01 92a173c0"));

    const std::string nowhere = "92 96 a0a0a0 ff c0 cb0000000000000000 920000";
    EXPECT_EQ(PackedHex(Points{}), Hex("95 c0" + nowhere + "c0c0c0"));
}

TEST(WorldMessages, ReadWhatTheServerSends) {
    // "axe" stands here only as the key of a one-entry map, and EntityName has to come from there.
    // cd0196 is 406 and 5a is 90.
    const auto touched = UnpackedHex<Touched>(
        "9c a161 81a3617865c0 a170 07 92cd01965a 90 90 95a161c0a090a0 c0 92a16190 c0 94a161 91a17402 cd27dc");
    EXPECT_EQ(touched.EntityName, "axe");
    EXPECT_THAT(touched.Interactions, testing::ElementsAre(406, 90));
    EXPECT_FALSE(touched.Workbench);
    EXPECT_TRUE(touched.Dispenser);
    EXPECT_EQ(touched.ReactingProp->RequiredTags->at(0), "t");
    EXPECT_EQ(touched.ReactingProp->Interaction, InteractionData::Interaction::RescueWithCpr);

    const auto nearest = UnpackedHex<NearestPOI>("92 05 c0");
    EXPECT_EQ(nearest.Type, Kind::CargoWarphole);
    EXPECT_FALSE(nearest.Tile);
    // The cost 12a05f200 needs more than 32 bits.
    EXPECT_EQ(UnpackedHex<WarpCosts>("91 91 93 920304 cf000000012a05f200 c3").Costs.at(0).Cost, 5'000'000'000);
}

TEST(WorldMessages, TakeUnknownRolesAndAbilitiesForInvalid) {
    // fb is -5 in MessagePack, so values below the known roles are covered as well as 08 above
    // them.
    const std::pair<const char*, Role> roles[] = {
        {"02", Role{2}}, {"07", Role::Safehouse}, {"08", Role::Invalid}, {"fb", Role::Invalid}};
    for (const auto& [byte, role] : roles)
        EXPECT_EQ(UnpackedHex<Region>(std::string("96 a0a0a0") + byte + "c0 cb0000000000000000").Role, role) << byte;

    // The map holds 3 with 12 and 9 with 5. Key 9 is no known ability, so its value is found under
    // Invalid.
    EXPECT_EQ(*UnpackedHex<Statistics>("95 82030c0905 80 01 02 80").BasicAbilities.Find(Basic::Invalid), 5);
    // 8 and 12 both turn into Invalid, which makes a duplicate key, and that is an error.
    EXPECT_THROW(UnpackedHex<Statistics>("95 8208010c02 80 01 02 80"), engine::PackError) << "two invalid abilities";
}

TEST(WorldMessages, KeepTheAccountTokenOutOfLogs) {
    const std::string text = engine::TextForm(AcceptZORCoupon{"GIFT1", "token-of-the-account"});
    EXPECT_THAT(text, testing::HasSubstr("CouponNum=GIFT1"));
    // Looking for the beginning of the token also catches a text that shows only part of it.
    EXPECT_THAT(text, testing::Not(testing::HasSubstr("token-of")));
}
}
