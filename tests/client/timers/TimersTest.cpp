/*
 * Lets timers run on the clock of the test application and checks what ends them: their duration,
 * a newer timer or an interruption they are open to. TimerSystem is a single instance and reports
 * each end with its subject. A PredictTimer starts from a guess, and a second Play corrects it;
 * the last test follows this up to the clip the avatar shows.
 */
#include "timers/TimerSystem.h"

#include <gmock/gmock.h>

#include "core/Session.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "tests/client/support/IslandTest.h"
#include "tests/support/TestApp.h"

namespace {

using TimerData::InterruptCondition;
using TimerData::PredictTimer;
using TimerData::Timer;

class Timers : public testing::Test {
protected:
    Timers() { Session::PlayerId = "me"; }
    ~Timers() override { Session::PlayerId.clear(); }

    TimerData::TimerPtr Begin(std::string subject, float duration,
                              InterruptCondition condition = InterruptCondition::All) {
        auto timer = std::make_shared<Timer>(std::move(subject), duration, 0.0f, condition);
        system.Register(timer);
        return timer;
    }

    TestApp app;
    TimerSystem& system = TimerSystem::Instance();
};

TEST_F(Timers, EndByThemselvesOrBecauseOfSomethingElse) {
    std::vector<std::string> ended;
    system.FinishedSubjectProgress.Add([&](const std::string& subject, bool isInterrupted) {
        ended.push_back(subject + (isInterrupted ? " interrupted" : ""));
    });
    Begin("dig", 1);
    app.Run(1.2);
    EXPECT_EQ(ended, (std::vector<std::string>{"dig"}));

    Begin("cook", 5);
    app.Run(0.5);
    Begin("sew", 5, InterruptCondition::TakeDamage);
    app.Run(0.5);
    EXPECT_EQ(ended.back(), "cook interrupted") << "one thing at a time";
    // Sewing is open to TakeDamage only, so the list must still hold just dig and cook.
    system.Interrupt(InterruptCondition::MoveStart);
    app.Run(0.1);
    EXPECT_EQ(ended.size(), 2u) << "he may walk while he sews";
    system.Interrupt(InterruptCondition::TakeDamage);
    app.Run(0.1);
    EXPECT_EQ(ended.back(), "sew interrupted");
}

TEST_F(Timers, GoOnFromTheGuessOnceTheServerHasAnswered) {
    PredictTimer warp("me", "warp");
    int started = 0;
    warp.Started.Add([&](PredictTimer&) { ++started; });
    warp.Play(4);
    app.Run(2);
    EXPECT_NEAR(warp.GetRatio(), 0.5, 0.02);
    // The second Play keeps the ratio reached, 2 s of 4, and stretches what is left to 10 s. It
    // continues the same run, so Started isn't raised again.
    warp.Play(10);
    EXPECT_NEAR(warp.GetRatio(), 0.5, 0.02);
    EXPECT_NEAR(warp.Timer()->Remain(), 10, 0.01);
    EXPECT_EQ(started, 1);
}

TEST_F(OnTheIsland, TheAvatarIsBusyOnlyAsLongAsItsTimerRuns) {
    const auto shown = [] { return PlayerController::MotionUpdater()->CurrentClipInfo()->Clip; };
    PredictTimer drinking(Session::PlayerId, "DrinkWater");
    // Added before Play, which raises Started; the motion has to be set by then.
    drinking.Started.Add([](PredictTimer& timer) { timer.SetMotion("Barehand_DrinkRiver"); });
    drinking.Play(10);
    Wait(0.5);
    EXPECT_THAT(shown(), testing::HasSubstr("Drink"));
    drinking.Stop();
    Wait(0.5);
    EXPECT_THAT(shown(), testing::HasSubstr("Stand")) << "the guess was ten seconds, the server said less";
}
}
