/*
 * Puts a target control at nine places on a landscape and a portrait screen, narrow and wide, and
 * checks for each where the tooltip's plate and arrow end up. OnScreen brings the widgets into
 * root coordinates, whose origin is the middle of the screen, and Overlap compares the results.
 * The tooltip is shown and hidden again for each place, so one popup serves a whole screen.
 */
#include "guide/scenes/GuideTooltip.h"

#include <gtest/gtest.h>

#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

namespace {

using engine::Rect;
using engine::Vec2;
using engine::Vec3;
using engine::ui::Widget;

// Sorts the two converted corners, so that a widget turned or mirrored on its way to the root
// still gives a rectangle of positive size.
Rect OnScreen(const Widget& widget) {
    const auto at = [&](Vec2 point) { return Vec2(UIUtility::ToRootPosition(widget.Object(), Vec3(point, 0))); };
    const Vec2 low = at(widget.LocalRect().Min()), high = at(widget.LocalRect().Max());
    return Rect::Between(glm::min(low, high), glm::max(low, high));
}

// The comparisons are strict: rectangles that merely share an edge don't overlap.
bool Overlap(const Rect& one, const Rect& other) {
    return one.X < other.Right() && other.X < one.Right() && one.Y < other.Top() && other.Y < one.Top();
}

// Wherever it is, a control stays in sight with its arrow at it, and the whole text can be read.
TEST(GuideTooltips, StandBesideWhatTheyExplain) {
    for (const Vec2 screen : {Vec2(1280, 720), Vec2(720, 1280)}) {
        ScreenTest ui({{"popups/GuideTooltip", ""}}, static_cast<int>(screen.x), static_cast<int>(screen.y));
        auto& popup = *UIManager::FindScript<GuideTooltip>();
        auto& target = ui.Add<Widget>("Target");
        for (const int width : {72, 600})
            for (const float x : {-1.0f, 0.0f, 1.0f})
                for (const float y : {-1.0f, 0.0f, 1.0f}) {
                    target.SetDimensions(width, 72);
                    // The factor reaches the edges: a width of 72 on 1280 gives (1280 - 72) / 2 =
                    // 604, and half the width more is 640, the border.
                    target.Place().SetLocalPosition(Vec3(Vec2(x, y) * (screen - target.LocalSize()) * 0.5f, 0));
                    popup.Set("A title", std::string(60, 'a') + ' ' + std::string(200, 'b'));
                    popup.Show(&target.Object());
                    const Rect control = OnScreen(target), plate = OnScreen(ui.Get<Widget>("GuideTooltip/Plate"));
                    const Widget& arrow = ui.Get<Widget>("GuideTooltip/Arrow");
                    const Vec2 tip(UIUtility::ToRootPosition(arrow.Object(), {arrow.LocalSize().x / 2, 0, 0}));
                    SCOPED_TRACE(testing::Message() << screen.x << " wide, " << width << " at " << x << ' ' << y);
                    EXPECT_FALSE(Overlap(plate, control));
                    EXPECT_LE(std::abs(plate.Center().x) + plate.Width / 2, screen.x / 2);
                    EXPECT_LE(std::abs(plate.Center().y) + plate.Height / 2, screen.y / 2);
                    // A square of 2 by 2 around the tip, because a tip exactly on the control's
                    // edge should count as well.
                    EXPECT_TRUE(Overlap({tip.x - 1, tip.y - 1, 2, 2}, control)) << tip.x << ' ' << tip.y;
                    popup.Hide();
                }
    }
}
}
