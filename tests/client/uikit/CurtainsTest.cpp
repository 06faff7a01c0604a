/*
 * Shows loading curtains and follows what the rest of the program hears of them. The fixture joins
 * the group's three events into one string, so a test can compare their order and number at a
 * glance. What lets a curtain close differs by type: a finished routine, a tap once the terrain is
 * loaded, or the end of a teleport.
 */
#include "core/Session.h"
#include "login/DefaultLoadingCurtain.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "uikit/curtains/BlankLoadingCurtain.h"
#include "uikit/curtains/TeleportLoadingCurtain.h"
#include "uikit/curtains/TransitionCurtain.h"
#include "world/TerrainA6.h"

namespace {

class Curtains : public testing::Test {
protected:
    Curtains() {
        Group().LoadingStarted.Add([this] { Heard += "open "; });
        Group().FadeOutStarted.Add([this] { Heard += "closing "; });
        Group().FadeOutFinished.Add([this] { Heard += "closed "; });
    }
    static LoadingCurtainGroup& Group() { return *UIManager::FindScript<LoadingCurtainGroup>(); }

    ScreenTest ui{{{"LoadingCurtainGroup", ""}}};
    std::string Heard;
};

TEST_F(Curtains, AreHeardUnlessAnotherTakesTheirPlace) {
    // This curtain is replaced while still open. That is why "open" is heard twice but "closing"
    // and "closed" once, for the one that came last.
    UIManager::ShowLoadingCurtain<BlankLoadingCurtain>();
    ui.Step(0.1);
    auto* curtain = UIManager::ShowLoadingCurtain<TransitionCurtain>();
    int changes = 0;
    curtain->ShowRoutine(0.2f, {1, 1, 1}, [&] { ++changes; });
    ui.Step(0.1);
    EXPECT_EQ(changes, 0);
    ui.Step(0.5);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Heard, "open open closing closed ");
    EXPECT_FALSE(Group().IsVisible());

    struct Unknown : LoadingCurtainBase {};
    EXPECT_EQ(UIManager::ShowLoadingCurtain<Unknown>(), nullptr);
    EXPECT_FALSE(Group().IsVisible()) << "nobody waits for a curtain that is not there";
}

TEST_F(Curtains, OpenOnTheWorldByATapOnceItIsThere) {
    auto& terrain = ui.App.Objects().Create("Terrain").AddComponent<TerrainA6>();
    UIManager::ShowLoadingCurtain<DefaultLoadingCurtain>();
    ui.Step(1);
    // The terrain has not finished loading, so this tap must be forgotten and not kept for later.
    ui.App.Tap({640, 360});
    ui.Step(1);
    EXPECT_EQ(Heard, "open ") << "a tap before that does not count";
    terrain.FinishChunksLoading();
    ui.Step(1);
    EXPECT_TRUE(ui.Find("Continue").IsActive());
    EXPECT_EQ(Heard, "open ");
    // Loading alone does not close the curtain; it shows "Continue" and waits for this second tap.
    ui.App.Tap({640, 360});
    ui.Step(1);
    EXPECT_EQ(Heard, "open closing closed ");
}

TEST_F(Curtains, GiveUpOnAWorldThatDoesNotCome) {
    ui.App.Objects().Create("Terrain").AddComponent<TerrainA6>();
    UIManager::ShowLoadingCurtain<DefaultLoadingCurtain>();
    ui.Step(59);
    EXPECT_FALSE(LoadingCurtainBase::IsChunkLoadFailed);
    Session::LastEvictedMsg.clear();
    // The limit lies shortly after the 59 seconds already passed. Small steps are used to stop
    // right when the failure is reported, and their number is bounded so that a missing report
    // fails the test instead of hanging it.
    for (int i = 0; i < 200 && !LoadingCurtainBase::IsChunkLoadFailed; ++i)
        ui.Step();
    EXPECT_TRUE(Session::LastEvictedMsg.starts_with("플레이어 정보를"));
    EXPECT_EQ(Heard, "open ");
}

TEST_F(Curtains, HideATeleportUntilTheNewPlaceIsThere) {
    int moves = 0;
    UIManager::ShowLoadingCurtain<TeleportLoadingCurtain>()->SetReadyToTeleport([&] { ++moves; });
    ui.Step(0.9);
    // The move happens behind the closed curtain and must not be repeated while the curtain waits
    // for the new place.
    EXPECT_EQ(moves, 1);
    EXPECT_EQ(Heard, "open ") << "it may take a second until chunks begin to load";
    ui.Step(1);
    EXPECT_EQ(moves, 1);
    EXPECT_EQ(Heard, "open closing closed ");
}
}
