/*
 * Steps gauges through timers of known length and checks the width of the bar, the moment of Ended
 * and the order of the hooks. Play ties a gauge to a timer, and ui.Step lets the time pass, so
 * widths follow from seconds: 1 s of 2 fills 50 of 100 units. Once the timer has stopped, flash
 * and fade still run, and Ended comes after them.
 */
#include <gtest/gtest.h>

#include "tests/support/UiTest.h"
#include "timers/gauges/ProgressGauge.h"

namespace {

using TimerData::InterruptCondition;
using TimerData::Timer;

// A bar of 100 units that flashes for 0.3 s at its end and fades for 0.5 s.
class ProgressGauges : public testing::Test {
protected:
    static TimerData::TimerPtr TimerOf(float seconds) {
        return std::make_shared<Timer>(seconds, InterruptCondition::None);
    }
    int Bar() { return ui.Get<engine::ui::Widget>("Gauge/Bar").Width(); }

    UiTest ui;
    // Built from ui, so it has to be declared after it.
    ProgressGauge& gauge = *ui.Build(R"({"name": "Gauge", "components": {"Widget": {}, "DefaultProgressGauge":
        {"_background": "@track", "_gaugeBar": "@bar", "_finishEffect": "@flash"}}, "children": [
        {"name": "Track", "id": "track", "components": {"Widget": {"Width": 100, "Height": 8}}},
        {"name": "Bar", "id": "bar", "components": {"Widget": {"Width": 100, "Height": 8}}},
        {"name": "Flash", "id": "flash", "components": {"Widget": {"Width": 100, "Height": 8}}}]})")
                                .Get<ProgressGauge>();
};

TEST_F(ProgressGauges, FillUpToTheirEndThenFade) {
    int ended = 0;
    gauge.Ended.Add([&](ProgressGauge&) { ++ended; });
    const auto timer = TimerOf(2);
    gauge.Play(timer);
    ui.Step(1);
    EXPECT_NEAR(Bar(), 50, 2);
    EXPECT_EQ(gauge.Widget().Alpha(), 1);
    ui.Step(1);
    timer->Stop();
    ui.Step(0.1);
    EXPECT_EQ(Bar(), 100) << "also when the timer stops between two frames";
    EXPECT_EQ(ended, 0);
    // Flash and fade take 0.3 + 0.5 = 0.8 s; with the 0.1 s before, 0.9 s have passed.
    ui.Step(0.8);
    EXPECT_EQ(ended, 1);
}

TEST_F(ProgressGauges, ShowTheNextTimerInTheMiddleOfTheirEnding) {
    const auto first = TimerOf(1);
    gauge.Play(first);
    ui.Step(0.5);
    first->Stop();
    // This is past the flash and within the fade, which the next Play must break off.
    ui.Step(0.4);
    const auto second = TimerOf(4);
    gauge.Play(second);
    ui.Step(2);
    EXPECT_NEAR(Bar(), 50, 2);
    EXPECT_TRUE(gauge.IsPlayRoutine());
}

TEST(ProgressGaugeHooks, FollowTheCourseOfATimer) {
    class Recorder : public ProgressGauge {
    public:
        std::string Seen;
        void InitGauge() override {}
        void DrawGauge(float) override {}
        bool EndedGauge(float) override { return true; }
        void OnStart() override { Seen += "start "; }
        // A question mark in the result would mean that the hook ran while the gauge didn't count
        // as playing.
        void OnPlay() override { Seen += IsPlaying() ? "play " : "?"; }
        void OnStop() override { Seen += "stop "; }
        void OnEnd() override { Seen += "end"; }
    };
    UiTest ui;
    auto& gauge = ui.Add<Recorder>("Gauge");
    const auto timer = std::make_shared<Timer>(1.0f, InterruptCondition::None);
    gauge.Play(timer);
    ui.Step(0.2);
    timer->Stop();
    ui.Step(0.2);
    EXPECT_EQ(gauge.Seen, "start play stop end");
}
}
