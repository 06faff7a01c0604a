#include "map/MapPositionParser.h"

#include <gtest/gtest.h>

namespace {

TEST(PlacesAsPlayersNameThem, AreFoundInTexts) {
    struct Case {
        const char* Text;
        bool IsFound;
        int X, Y;
    };
    const Case cases[] = {{"(12, 34)", true, 12, 34},
                          {"come to (1203, 877)!", true, 1203, 877},
                          {"(no) (5 6) (7 8)", true, 5, 6},
                          {"((-5,+7)", true, -5, 7},
                          {"(12 there 34)", true, 12, 34},
                          {"(1, 2, 3)", false, 0, 0},
                          {"(12, 34", false, 0, 0},
                          {"12, 34)", false, 0, 0},
                          {"", false, 0, 0}};
    for (const Case& c : cases) {
        int x = -1, y = -1;
        EXPECT_EQ(MapPositionParser::TryGetPosition(c.Text, x, y), c.IsFound) << c.Text;
        EXPECT_EQ(x, c.X) << c.Text;
        EXPECT_EQ(y, c.Y) << c.Text;
    }
}

TEST(PlacesAsPlayersNameThem, BelongToOnePlaceOfTheWorld) {
    constexpr int MapSize = 1024 * 200;
    const engine::Vec2 corner = MapPositionParser::PositionToHumaneTile({0, 0, 0}, MapSize);
    EXPECT_NEAR(corner.x, 1548.15f, 0.1f);
    EXPECT_FLOAT_EQ(corner.y, 100);
    const engine::Vec3 place(50'000, 0, 120'000);
    const engine::Vec3 back =
        MapPositionParser::HumaneTileToPosition(MapPositionParser::PositionToHumaneTile(place, MapSize), MapSize);
    EXPECT_NEAR(back.x, place.x, 1);
    EXPECT_NEAR(back.z, place.z, 1);
}
}
