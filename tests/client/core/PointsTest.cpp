/*
 * Fixes how Point2 turns fractions into whole numbers and what it yields at the ends of the 32-bit
 * range.
 */
#include <gtest/gtest.h>

#include <limits>
#include <stdexcept>

#include "core/Point2.h"
#include "engine/math/Vectors.h"

namespace {

TEST(Point2, CutsFractionsOffButDividesToTheNearest) {
    EXPECT_EQ(Point2(engine::Vec2(2.7f, -2.7f)), Point2(2, -2));
    EXPECT_EQ(Point2(3, 1) * 0.5f, Point2(1, 0));
    EXPECT_EQ(Point2(5, -5) / 2, Point2(2, -2));
    EXPECT_EQ(Point2(5, -5) / 2.0f, Point2(2, -2));
    // Halves go to the even number: 3.5 becomes 4 and 1.5 becomes 2, while 2.5 above became 2.
    EXPECT_EQ(Point2(7, 3) / 2.0f, Point2(4, 2));
    EXPECT_EQ(Point2::Lerp({0, 0}, {10, 10}, 0.55f), Point2(5, 5));
    EXPECT_EQ(Point2::Lerp({0, 0}, {10, 10}, 2), Point2(10, 10));
}

TEST(Point2, StaysDefinedAtTheLimits) {
    constexpr auto Most = std::numeric_limits<std::int32_t>::max();
    constexpr auto Least = std::numeric_limits<std::int32_t>::min();
    EXPECT_EQ(Point2(Most, 0) + Point2(1, 0), Point2(Least, 0));
    // The positive counterpart doesn't fit into 32 bits, so the result wraps to the same value.
    EXPECT_EQ(Point2(Least, 0) / -1, Point2(Least, 0));
    EXPECT_EQ(Point2(1, 0) / 0.0f, Point2(Most, 0)) << "and 0 divided by 0 is 0";
    EXPECT_THROW(Point2(1, 0) / 0, std::domain_error);
    EXPECT_EQ(std::hash<Point2>()({1, 1}), 65537u);
}
}
