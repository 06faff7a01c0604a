/*
 * Checks the conversion between world positions and the tiles shown to people, and the reading of
 * such tiles from text. TryParsePosition takes a whole text as one place, while TryGetPosition
 * looks for a place in brackets within a longer text.
 */
#include "map/MapPositionParser.h"

#include <gtest/gtest.h>

namespace {

TEST(MapPositionParser, TurnsPlacesAndBack) {
    constexpr int MapSize = 1024 * 200;
    // The expected x equals 1024 * 1.41421 + 100 = 1548.2, and y is 100, so the world's origin
    // does not become tile zero.
    const engine::Vec2 origin = MapPositionParser::PositionToHumaneTile(engine::Vec3(0), MapSize);
    EXPECT_NEAR(origin.x, 1548.2, 0.1);
    EXPECT_NEAR(origin.y, 100, 0.1);
    const engine::Vec3 place{51300, 0, 90100};
    const engine::Vec3 back =
        MapPositionParser::HumaneTileToPosition(MapPositionParser::PositionToHumaneTile(place, MapSize), MapSize);
    EXPECT_NEAR(back.x, place.x, 1);
    EXPECT_NEAR(back.z, place.z, 1);
}

TEST(MapPositionParser, ReadsPlacesInTexts) {
    using MapPositionParser::TryGetPosition, MapPositionParser::TryParsePosition;
    const Point2 place{12, 34};
    EXPECT_EQ(MapPositionParser::ToString(place), "(12, 34)");
    EXPECT_EQ(TryParsePosition("(12, 34)"), place);
    EXPECT_EQ(TryParsePosition("12 word 34"), place);
    EXPECT_EQ(TryParsePosition("-5,7"), Point2(-5, 7));
    // Exactly two numbers make a place: three are as useless as one, whatever stands between them.
    EXPECT_EQ(TryParsePosition("1 2 3"), std::nullopt);
    EXPECT_EQ(TryParsePosition("12"), std::nullopt);
    // The first brackets hold no numbers, so the search has to go on to the next pair. An unclosed
    // bracket gives nothing.
    EXPECT_EQ(TryGetPosition("meet (me) at (12, 34), soon"), place);
    EXPECT_EQ(TryGetPosition("((12, 34)"), place);
    EXPECT_EQ(TryGetPosition("(12, 34"), std::nullopt);
    EXPECT_EQ(TryGetPosition(""), std::nullopt);
}
}
