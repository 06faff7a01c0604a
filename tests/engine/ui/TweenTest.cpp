#include "engine/app/Time.h"
#include "engine/ui/Tweens.h"
#include "tests/support/UiTest.h"

using namespace engine;
using namespace engine::ui;

TEST(Tweens, EndExactlyAndAreOverWhenTheySaySo) {
    UiTest ui;
    auto& widget = ui.Add<Widget>("Widget");
    for (const auto method : {TweenMethod::Linear, TweenMethod::EaseIn, TweenMethod::EaseOut, TweenMethod::EaseInOut,
                              TweenMethod::BounceIn, TweenMethod::BounceOut}) {
        widget.SetAlpha(1);
        TweenAlpha& tween = TweenAlpha::Begin(widget.Object(), 0.5f, 0.25f);
        tween.Method = method;
        bool wasEnabled = true;
        tween.Finished.Add([&] { wasEnabled = tween.Enabled(); });
        ui.Step(0.25);
        EXPECT_LT(widget.Alpha(), 1);
        ui.Step(0.3);
        EXPECT_EQ(widget.Alpha(), 0.25f);
        EXPECT_FALSE(wasEnabled);
    }
    TweenAlpha::Begin(widget.Object(), 0, 1);
    EXPECT_EQ(widget.Alpha(), 1) << "no duration, no waiting";
}

TEST(Tweens, GoBackAndForth) {
    UiTest ui;
    auto& widget = ui.Add<Widget>("Widget");
    TweenPosition& tween = TweenPosition::Begin(widget.Object(), 1, {100, 0, 0});
    tween.Style = TweenStyle::PingPong;
    const auto x = [&] { return widget.Place().LocalPosition().x; };
    ui.Step(0.5);
    EXPECT_NEAR(x(), 50, 0.1f);
    ui.Step(0.75);
    EXPECT_NEAR(x(), 75, 0.1f) << "on its way back";
    ui.Step(1);
    EXPECT_NEAR(x(), 25, 0.1f);
    tween.Style = TweenStyle::Once;
    tween.PlayReverse();
    ui.Step(1);
    EXPECT_EQ(x(), 0);
}

TEST(Tweens, StandStillWithTheGameUnlessToldOtherwise) {
    UiTest ui;
    auto& widget = ui.Add<Widget>("Widget");
    TweenScale& tween = TweenScale::Begin(widget.Object(), 1, Vec3(2));
    Time::Scale = 0;
    ui.Step(0.5);
    EXPECT_EQ(widget.Place().LocalScale().x, 1);
    tween.UseRealTime = true;
    tween.ResetToBeginning();
    ui.Step(0.5);
    EXPECT_NEAR(widget.Place().LocalScale().x, 1.5f, 0.02f);
}
