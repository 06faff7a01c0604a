/*
 * Shows tooltip popups on a whole test screen and checks where they appear, how they fade and what
 * ends them. The fixture builds three popups from one layout and a target to point at; the tests
 * call Show, let time pass with ui.Step and then read position, alpha and visibility. Open popups
 * share one order across the program, which touches elsewhere and TooltipBase::Close work off from
 * the top, so what one part of a test leaves open affects the next part.
 */
#include "ui/TooltipBase.h"

#include "core/DeviceInfo.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/Sprite.h"
#include "tests/client/support/ScreenTest.h"

namespace {

using engine::Vec2;
using engine::Vec3;
using engine::ui::Widget;

class Tooltips : public testing::Test {
protected:
    // The extra fields land right behind the arrow's entry inside TooltipBase, so a non-empty
    // string must begin with a comma, as the one for C does.
    static std::string Layout(std::string name, std::string fields = "") {
        return R"({"name": ")" + name + R"(", "components": {"Widget": {"Width": 200, "Height": 100}, "HitBox": {},
            "TooltipBase": {"_arrow": "@arrow")" +
               fields + R"(}}, "children": [
            {"name": "Arrow", "id": "arrow", "components": {"Sprite": {"Width": 20, "Height": 30}}}]})";
    }
    Tooltips() : ui({{"A", Layout("A")}, {"B", Layout("B")}, {"C", Layout("C", R"(, "_isModal": false)")}}) {
        target = &ui.Add<Widget>("Target");
        target->SetDimensions(40, 40);
        target->Object().AddComponent<engine::ui::HitBox>();
        ui.Step();
    }
    TooltipBase& Popup(std::string name) { return ui.Get<TooltipBase>(name); }

    ScreenTest ui;
    Widget* target;
};

TEST_F(Tooltips, AppearBesideTheirTargetTowardsTheMiddle) {
    using enum TooltipBase::TooltipDirection;
    // The popup is 200 x 100 and the target 40 x 40. A target at x = 120 has its left edge at 100,
    // so the popup's middle lies at 100 - 20 - 100 = -20. Near the top the middle stops at 360 -
    // 10 - 50 = 300.
    struct {
        Vec2 Target;
        TooltipBase::TooltipDirection Direction;
        Vec2 Place;   // of the popup's middle
        float Arrow;  // the way it points
        bool HasArrow = true;
    } const cases[] = {
        {{120, 0}, Horizontal, {-20, 0}, 0},  // 20 left of the target's edge
        {{-120, 0}, Horizontal, {20, 0}, 180},
        {{0, 0}, Horizontal, {140, 0}, 180},
        {{0, 200}, Vertical, {0, 110}, 90},
        {{0, -200}, Vertical, {0, -110}, 270},
        {{400, 330}, Horizontal, {260, 300}, 0},  // kept 10 inside the screen
        {{400, 355}, Horizontal, {260, 300}, 0, false},
    };
    for (const auto& [at, direction, place, arrow, hasArrow] : cases) {
        target->Place().SetLocalPosition({at, 0});
        Popup("A").Direction = direction;
        Popup("A").Show(*target);
        EXPECT_EQ(Popup("A").Place().LocalPosition(), Vec3(place, 0)) << at.x << ' ' << at.y;
        const auto& sign = ui.Find("A/Arrow");
        EXPECT_EQ(sign.IsActive(), hasArrow);
        // Euler angles may come back negative, so -90 is turned into 270 before it is compared.
        const float angle = std::fmod(sign.Place().LocalEulerAngles().z + 360, 360.0f);
        EXPECT_TRUE(!hasArrow || std::abs(angle - arrow) < 0.01) << angle;
        Popup("A").Hide();
    }
}

TEST_F(Tooltips, FadeInAndGoAwayInRealTime) {
    int finished = 0;
    engine::Time::Scale = 0.1f;  // the world stands nearly still
    Popup("A").AddOnFinished([&] { ++finished; });
    Popup("A").Show(Vec2(0), 1);
    // The steps add up: the checks fall 0.05, 0.25 and 0.55 seconds after Show, and the last one
    // below at 1.15.
    const auto alphaAfter = [&](double seconds) {
        ui.Step(seconds);
        return Popup("A").Widget().Alpha();
    };
    EXPECT_EQ(alphaAfter(0.05), 0);
    EXPECT_NEAR(alphaAfter(0.2), 0.5, 0.1);
    EXPECT_EQ(alphaAfter(0.3), 1);
    EXPECT_EQ(finished, 0);
    ui.Step(0.6);
    EXPECT_FALSE(Popup("A").IsVisible());
    EXPECT_FALSE(Popup("A").Object().IsActive());
    EXPECT_EQ(finished, 1);
    // The scale outlives this test, so it must be put back for those that follow.
    engine::Time::Scale = 1;
}

TEST_F(Tooltips, GoAwayAtATouchElsewhereTheTopmostFirst) {
    Popup("A").Show(Vec2(-200, 0));
    Popup("B").Show(Vec2(200, 0));
    ui.Step(0.5);
    ui.Tap("B");
    EXPECT_TRUE(Popup("B").IsVisible());
    ui.App.Tap({100, 100});
    EXPECT_FALSE(Popup("B").IsVisible());
    EXPECT_TRUE(Popup("A").IsVisible());
    ui.App.Tap({100, 100});
    EXPECT_FALSE(Popup("A").IsVisible());
    EXPECT_FALSE(TooltipBase::Close());

    Popup("A").Show(Vec2(-200, 0));
    Popup("B").Show(Vec2(200, 0));
    Popup("A").Show(Vec2(-200, 0));  // once more: now it is the topmost
    ui.Step(0.5);
    ui.App.Tap({100, 100});
    EXPECT_FALSE(Popup("A").IsVisible());
    EXPECT_TRUE(Popup("B").IsVisible());
    TooltipBase::CloseAll();

    Popup("C").Show(Vec2(0));  // without a background of its own
    ui.Step(0.5);
    ui.App.Tap({100, 100});
    EXPECT_FALSE(Popup("C").IsVisible());
}

// A caller that waits for an answer gets one, whatever ends the popup.
TEST_F(Tooltips, AnswerOnceWhenTheirScreenGoes) {
    int finished = 0;
    engine::SceneObject& screen = ui.App.Objects().Create("Screen", &ui.Root());
    Popup("A").Object().SetParent(&screen);
    Popup("A").AddOnFinished([&] { ++finished; });
    Popup("A").Show(Vec2(0));
    // The answer has to come from the deactivation itself, as no step runs before the count is
    // read.
    screen.SetActive(false);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(TooltipBase::Close());
    // Showing the screen again must not bring back a popup that has already answered.
    screen.SetActive(true);
    EXPECT_FALSE(Popup("A").Object().IsActive());

    Popup("B").AddOnFinished([&] { ++finished; });
    Popup("B").Show(Vec2(0));
    ui.Resize(720, 1280);
    ui.Step(0.1);
    EXPECT_EQ(finished, 2);
}

TEST_F(Tooltips, CanBeDestroyedBeforeTheScreenTurns) {
    Popup("A").Show(Vec2(0));
    // The popup is destroyed while still open, so the shared order must let go of it before the
    // resize and Close go through that order.
    engine::Destroy(Popup("A").Object());
    ui.Step();
    ui.Resize(720, 1280);
    ui.Step(0.1);
    EXPECT_FALSE(TooltipBase::Close());
    EXPECT_EQ(ui.App.Log.Errors(), 0);
}
}
