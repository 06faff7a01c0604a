/*
 * Opens and closes three screens in many orders and checks that the static stack in UIBase, the
 * screens themselves, the HUD and the orientation lock always agree. Screens are built from JSON;
 * Act drives them by number and Fault names the first rule that is broken. The long test also acts
 * from inside the handlers, while another change is still under way. The shorter ones check single
 * rules: the order of return, fading, the back key and hiding by several parties.
 */
#include <gtest/gtest.h>

#include <array>
#include <functional>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Panel.h"
#include "tests/support/UiTest.h"
#include "ui/UIBase.h"
#include "ui/VisibleController.h"

namespace {

// A screen that tells when it is asked, and does once what the test wants at one of these moments.
class TalkingScreen : public UIBase {
public:
    bool IsStubborn = false;
    std::function<void(bool isOpening)> WhenTried;

    REFLECTED_COMPONENT(TalkingScreen)

protected:
    // Tell always returns true and only runs the handler. It stands first, so the handler acts
    // before the base class has changed anything.
    bool TryOpen() override { return Tell(true) && UIBase::TryOpen(); }
    // The handler is told even when a stubborn screen then refuses to close.
    bool TryClose() override { return Tell(false) && !IsStubborn && UIBase::TryClose(); }

private:
    bool Tell(bool isOpening) {
        if (WhenTried)
            WhenTried(isOpening);
        return true;
    }
};
REFLECT_COMPONENT(TalkingScreen, UIBase, FIELDS(), CALLS())

class ScreenStack : public testing::Test {
protected:
    ScreenStack() {
        for (int i = 0; i < 3; ++i) {
            // The number is put into the name, giving Screen0 to Screen2. Each screen fades in and
            // locks the orientation, so Fault can check the lock with any of them.
            Screens[i] = ui.Build(engine::Concat(R"({"name": "Screen)", i, R"(", "components": {"Panel": {},
                "TalkingScreen": {"_uiType": "Openable", "_softOpen": true, "_lockScreenOrientation": true}}})"))
                             .Get<TalkingScreen>();
            Screens[i]->Init(nullptr);
        }
        ui.Build(R"({"name": "Hud", "components": {"Widget": {}, "VisibleController": {"_flag": "Base"}}})");
        Hud = &ui.Get<VisibleController>("Hud");
    }
    ~ScreenStack() override {
        // The stack and the HUD's state are static. They are cleared while the screens still
        // exist, since members go only after this body.
        UIBase::ClearAllStaticData();
        VisibleController::ClearAllStaticData();
    }

    // The player sees the current screen alone, or the HUD.
    std::string Fault() const {
        bool isAnyOpen = false;
        for (const TalkingScreen* screen : Screens) {
            const bool isCurrent = screen == UIBase::CurrentUI();
            isAnyOpen |= screen->IsOpened();
            // Returns the first broken rule as a sentence, or an empty string if all hold.
            if (isCurrent && !screen->IsOpened())
                return "a closed screen is the current one";
            if (screen->IsOpened() && screen->Visible() != isCurrent)
                return "an open screen is seen beside the current one, or the current one is hidden";
            // A closed screen keeps its visible flag, though it is not drawn. If covering it had
            // left the flag off, the next Open would show nothing.
            if (!screen->IsOpened() && !screen->Visible())
                return "a closed screen would open hidden";
            if (screen->Rect()->Enabled() != screen->IsOpened())
                return "a closed screen is drawn";
        }
        if (isAnyOpen != UIBase::HasOpendUI())
            return "an open screen is lost";
        // The HUD must be visible exactly when no screen is open, so equal values are the fault.
        if (Hud->Visible() == isAnyOpen)
            return "the HUD and a screen take each other's place";
        if (UIBase::IsLockScreenOrientation() != isAnyOpen)
            return "the screen may turn when it must not, or never again";
        return "";
    }

    // Actions 0 to 2 open a screen, and 3 to 5 close the one numbered three less.
    void Act(int action) { action < 3 ? Screens[action]->Open() : Screens[action - 3]->Close(); }

    UiTest ui;
    std::array<TalkingScreen*, 3> Screens{};
    VisibleController* Hud = nullptr;
};

// Every order of four steps with three screens; and during these steps, one more step from inside every kind of
// handler.
TEST_F(ScreenStack, SurvivesEveryOrderOfOpeningAndClosing) {
    // The last entry is only the count of the moments. No handler ever reports Nowhere, so that
    // round runs without an inner step.
    enum { Nowhere, TryingToOpen, Opened, BecomingCurrent, TryingToClose, Uncovering, Closed, Moments };
    constexpr int Actions = 6;
    // 6 * 6 * 6 * 6 = 1296 orders. With one plain round and six inner actions at each of six
    // moments, they are run 37 times.
    constexpr int Orders = Actions * Actions * Actions * Actions;
    int moment = Nowhere, inner = 0;
    bool isDone = false;
    const auto tell = [&](int now) {
        // The flag is set before Act runs, because the inner step may raise the same event again
        // and would otherwise call itself without end.
        if (now == moment && !std::exchange(isDone, true))
            Act(inner);
    };
    // These three listen to the first screen only, while the two static events below report for
    // whichever screen changes.
    Screens[0]->WhenTried = [&](bool isOpening) { tell(isOpening ? TryingToOpen : TryingToClose); };
    Screens[0]->OnOpenSucceed.Add([&] { tell(Opened); });
    Screens[0]->OnCloseSucceed.Add([&] { tell(Closed); });
    const auto opened = UIBase::UIOpened.Add([&] { tell(BecomingCurrent); });
    const auto closed = UIBase::UIClosed.Add([&] { tell(Uncovering); });

    for (moment = Nowhere; moment < Moments; ++moment)
        for (inner = 0; inner < (moment == Nowhere ? 1 : Actions); ++inner)
            for (int order = 0; order < Orders; ++order) {
                isDone = false;
                // The order is read as a number with base 6, lowest digit first: 8 gives 2, 1, 0,
                // 0, so it opens the third screen, the second, and then the first twice.
                for (int step = 0, rest = order; step < 4; ++step, rest /= Actions) {
                    Act(rest % Actions);
                    ASSERT_EQ(Fault(), "")
                        << "moment " << moment << ", inner " << inner << ", order " << order << ", step " << step;
                }
                // Keeps an inner step that has not run yet from opening a screen again while all
                // are being closed.
                isDone = true;
                UIBase::CloseAllUI();
                ASSERT_EQ(Fault(), "");
                ASSERT_FALSE(UIBase::HasOpendUI());
            }
    // The events are static and their handlers refer to local variables, so they must go before
    // this function ends.
    UIBase::UIOpened.Remove(opened);
    UIBase::UIClosed.Remove(closed);
}

TEST_F(ScreenStack, BringsTheCoveredScreenBack) {
    auto& [first, second, third] = Screens;
    first->Open();
    second->Open();
    first->Open();  // once more: it comes to the front
    EXPECT_EQ(UIBase::CurrentUI(), first);
    first->Close();
    EXPECT_EQ(UIBase::CurrentUI(), second);

    first->Open();
    third->Open();
    // The stack is now second, first, third. Only the second and the one on top leave it, and the
    // first becomes current.
    second->Close();  // from below: the one on top closes as well
    EXPECT_EQ(UIBase::CurrentUI(), first);
    EXPECT_FALSE(third->IsOpened());

    third->Open();
    third->IsStubborn = true;
    // The screen on top is asked to close too. As it refuses, it stays the current one.
    first->Close();
    EXPECT_EQ(UIBase::CurrentUI(), third);
}

TEST_F(ScreenStack, FadesInOnlyOverTheWorldAndGivesTheHudBackSlowly) {
    Screens[0]->Open();
    EXPECT_EQ(Hud->Object().Get<engine::ui::RectBase>()->VisibleRatio(), 0);
    ui.Step(0.15);
    EXPECT_NEAR(Screens[0]->Rect()->Alpha(), 0.5, 0.1);
    // Opened over another screen, it is opaque at once; fading in here would let the world shine
    // through.
    Screens[1]->Open();
    EXPECT_EQ(Screens[1]->Rect()->Alpha(), 1);

    UIBase::CloseAllUI();
    // The HUD vanished at once, but it returns over about 0.3 seconds.
    ui.Step(0.15);
    EXPECT_NEAR(Hud->Object().Get<engine::ui::RectBase>()->VisibleRatio(), 0.5, 0.1);
    ui.Step(0.3);
    EXPECT_EQ(Hud->Object().Get<engine::ui::RectBase>()->VisibleRatio(), 1);
}

TEST_F(ScreenStack, AsksListenersBeforeTheBackKeyClosesAScreen) {
    Screens[0]->Open();
    const auto popup = UIBase::OnPreCloseUI.Add([](bool& isHandled) { isHandled = true; });
    // The listener has handled the key, so the answer is true although the screen stays open.
    // False means that there was nothing to close.
    EXPECT_TRUE(UIBase::CloseUI());
    EXPECT_TRUE(Screens[0]->IsOpened());
    UIBase::OnPreCloseUI.Remove(popup);
    EXPECT_TRUE(UIBase::CloseUI());
    EXPECT_FALSE(Screens[0]->IsOpened());
    EXPECT_FALSE(UIBase::CloseUI());
}

TEST_F(ScreenStack, ShowsWhatNobodyHidesAnyMore) {
    int changes = 0;
    Hud->Changed.Add([&](bool) { ++changes; });
    Hud->SetVisible(false, "a", 0);
    Hud->SetVisible(false, "b", 0);
    // Each name hides the HUD on its own account. Releasing a leaves the hold of b, and only when
    // that ends too is the HUD seen again.
    Hud->SetVisible(true, "a", 0);
    EXPECT_FALSE(Hud->Visible());
    EXPECT_EQ(changes, 2);
    Hud->SetVisible(true, "b", 0);
    EXPECT_TRUE(Hud->Visible());
}
}
