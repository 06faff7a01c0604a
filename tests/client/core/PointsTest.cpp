#include <gtest/gtest.h>

#include <limits>
#include <stdexcept>

#include "core/Point2.h"
#include "core/WorldPosition.h"
#include "engine/math/Vectors.h"
#include "world/TerrainA6.h"

namespace {

TEST(Point2, CutsFractionsOffButDividesToTheNearest) {
    EXPECT_EQ(Point2(engine::Vec2(2.7f, -2.7f)), Point2(2, -2));
    EXPECT_EQ(Point2(3, 1) * 0.5f, Point2(1, 0));
    EXPECT_EQ(Point2(5, -5) / 2, Point2(2, -2));
    EXPECT_EQ(Point2(5, -5) / 2.0f, Point2(2, -2));
    EXPECT_EQ(Point2(7, 3) / 2.0f, Point2(4, 2));
    EXPECT_EQ(Point2::Lerp({0, 0}, {10, 10}, 0.55f), Point2(5, 5));
    EXPECT_EQ(Point2::Lerp({0, 0}, {10, 10}, 2), Point2(10, 10));
}

TEST(Point2, StaysDefinedAtTheLimits) {
    constexpr auto Most = std::numeric_limits<std::int32_t>::max();
    constexpr auto Least = std::numeric_limits<std::int32_t>::min();
    EXPECT_EQ(Point2(Most, 0) + Point2(1, 0), Point2(Least, 0));
    EXPECT_EQ(Point2(Least, 0) / -1, Point2(Least, 0));
    EXPECT_EQ(Point2(1, 0) / 0.0f, Point2(Most, 0)) << "and 0 divided by 0 is 0";
    EXPECT_THROW(Point2(1, 0) / 0, std::domain_error);
    EXPECT_EQ(std::hash<Point2>()({1, 1}), 65537u);
}

TEST(WorldPosition, MovesWithTheSceneOrigin) {
    const WorldPosition position{12.5f, 3};
    EXPECT_EQ(position.ToClientPosition(), engine::Vec3(12.5f, 0, 3));
    TerrainA6::SetCorrectionPostion({10, 1});
    EXPECT_EQ(position.ToClientPosition(), engine::Vec3(2.5f, 0, 2));
    WorldPosition back;
    back.SetFromClientPosition({2.5f, 7, 2});
    EXPECT_EQ(back, position);
    TerrainA6::SetCorrectionPostion({0, 0});
}
}
