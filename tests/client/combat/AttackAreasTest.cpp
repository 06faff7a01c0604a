/*
 * Checks the outlines that FillBorderAlert computes for arcs and rectangles, and how long a shown
 * area stays visible. The outline functions are static and need no scene, so they are tried with
 * many shapes, small and narrow ones included; the visibility test runs a real component through
 * its times.
 */
#include <cmath>

#include <glm/geometric.hpp>

#include "combat/FillBorderAlert.h"
#include "engine/app/Time.h"
#include "engine/render/Texture.h"
#include "tests/support/TestApp.h"

namespace {

using engine::Vec2;
using engine::Vec3;

TEST(AttackAreas, HaveABorderThatStaysWithinThem) {
    struct Case {
        float Radius, Start, End;
    };
    for (const auto& [radius, start, end] :
         {Case{300, 0, 360}, Case{300, -45, 45}, Case{300, 10, 20}, Case{300, 0, 180}, Case{300, 30, 300},
          Case{60, -45, 45}, Case{20, 0, 360}}) {
        SCOPED_TRACE(testing::Message() << "radius " << radius << ", from " << start << " to " << end);
        const auto outline = FillBorderAlert::ArcOutline(radius, start, end);
        ASSERT_GT(outline.size(), 2);
        float farthest = 0;
        for (const auto& step : outline)
            for (const Vec2 point : {step.Outer, step.Inner}) {
                // A bad corner in a very small or narrow shape would show up as infinity or NaN,
                // which the distance below might not reveal.
                ASSERT_TRUE(std::isfinite(point.x) && std::isfinite(point.y));
                farthest = std::max(farthest, glm::length(point));
            }
        // The farthest point must reach the radius but hardly pass it. The slack is 2 percent: 6
        // for a radius of 300, 0.4 for one of 20.
        EXPECT_NEAR(farthest, radius, radius * 0.02f);
    }
    struct Rect {
        float Width, Height, Angle;
    };
    for (const auto& [width, height, angle] : {Rect{400, 200, 0}, Rect{400, 30, 90}, Rect{20, 20, 45}}) {
        SCOPED_TRACE(testing::Message() << width << " by " << height << ", turned by " << angle);
        for (const auto& step : FillBorderAlert::RectOutline(width, height, angle)) {
            ASSERT_TRUE(std::isfinite(step.Outer.x) && std::isfinite(step.Inner.x));
            // No point of a rectangle lies farther from its middle than half the diagonal, and
            // turning it doesn't change that, so one bound fits all angles. For 400 by 200 it is
            // about 223.6, plus 0.1 for rounding.
            EXPECT_LE(glm::length(step.Outer), glm::length(Vec2(width, height)) / 2 + 0.1f);
        }
    }
}

TEST(AttackAreas, AreSeenUntilTheAttackHasLanded) {
    TestApp app;
    auto& area = app.Objects().Create("area").AddComponent<FillBorderAlert>();
    area.Init({1, 0, 0, 0.2f}, {1, 0, 0, 1}, engine::Texture::White());
    area.SetArc(Vec3(0), 200, -30, 30);
    const float now = engine::Time::Now;
    // The area is to hide one second from now. It is looked at after 0.9 seconds, just before
    // that, and after 1.4, well past it.
    area.Show({.StartAt = now, .FinishAt = now + 1, .ShowAt = now, .HideAt = now + 1});
    app.Run(0.9);
    EXPECT_TRUE(area.Object().OwnActive());
    app.Run(0.5);
    EXPECT_FALSE(area.Object().OwnActive());
}
}
