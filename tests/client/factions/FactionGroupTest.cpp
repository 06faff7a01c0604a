/*
 * Opens the faction window on a screen and follows it through its pages, the back button and the
 * life of a support request. The fixture loads one faction with its talks and sets its level,
 * points and requests directly, then announces the change so that the window takes it up. After
 * each action the screen is stepped before texts and buttons are read.
 */
#include "factions/FactionGroup.h"

#include "core/Json.h"
#include "core/Times.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "net/Connections.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "uikit/SelectableButton.h"

namespace {

using Logic::Notification::Type;
using Shared::Faction::FactionType;
using UI::Faction::FactionGroup;
using Mode = FactionGroup::Mode;

class FactionWindow : public testing::Test {
protected:
    // The members below are initialised before this body runs, so window and faction already exist
    // when the data is loaded. FactionsUpdated and a step then bring the window up to date.
    FactionWindow() {
        Yaml::Factions::Initialize(std::make_shared<Yaml::Factions>(Utils::Json::Read<Yaml::Factions>(
            R"({"2": {"name": {"Firm": null}, "titles": [{"Clerk": null}, {"Boss": null}], "level_thresholds": [100, 300]}})")));
        Yaml::TalksYaml::Initialize(std::make_shared<Yaml::TalksYaml>(Utils::Json::Read<Yaml::TalksYaml>(R"({"2": [
            {"friendship_point": 0, "title": {"Hello": null}, "talks": [
                {"messenger": 3, "message": {"A": null}}, {"messenger": 3, "message": {"B": null}}, {"messenger": 4, "message": {"C": null}}]},
            {"friendship_point": 50, "title": {"Later": null}, "talks": [{"messenger": 3, "message": {"D": null}}]}]})")));
        firm.Level = 1;
        firm.Point = 60;
        firm.SupportRequests = {
            {.RequestId = "box", .Name = {"Box"}, .FactionType = FactionType::TheFirm, .Level = 1, .Duration = 90}};
        FactionSystem::Instance().FactionsUpdated();
        ui.Step();
    }
    ~FactionWindow() override { Connections::Reset(); }

    // The order of declaration matters: the window can be found only once ui has set up the
    // screens.
    ScreenTest ui{{{"FactionGroup", ""}, {"PopupGroup", ""}, {"MessageBox", ""}}};
    FactionGroup& window = *UIManager::FindScript<FactionGroup>();
    Logic::Faction::Faction& firm = *FactionSystem::Instance().GetFaction(FactionType::TheFirm);
};

TEST_F(FactionWindow, GoesBackOneStepAtATime) {
    // Opening a talk directly still leaves the whole way back: from the viewer to the list, then
    // to the summary, and only then out of the window.
    window.OpenTalksPage(FactionType::TheFirm, &firm.Talks()[0]);
    ui.Step(0.5);
    EXPECT_TRUE(firm.Talks()[0].IsRead);
    EXPECT_EQ(ui.PrintedText("FactionGroup/Talks/Page/Viewer/Count"), "1 / 2");
    EXPECT_TRUE(ui.Find("FactionGroup/Talks/Page/Viewer/Next").IsActive());
    EXPECT_FALSE(ui.Find("FactionGroup/Talks/Page/Viewer/Previous").IsActive());
    ui.PressBack();
    EXPECT_TRUE(ui.Find("FactionGroup/Talks/Page/List").IsActive());
    ui.PressBack();
    EXPECT_EQ(window.CurrentMode(), Mode::Summary);
    EXPECT_TRUE(window.IsOpened());
    ui.PressBack();
    EXPECT_FALSE(window.IsOpened());

    window.OpenTalksPage(FactionType::Lama, nullptr);
    EXPECT_FALSE(window.IsOpened()) << "the player has not met them";
}

TEST_F(FactionWindow, ShowsWhatBecomesOfARequest) {
    window.OpenSupportRequestPage(FactionType::TheFirm);
    ui.Step(0.5);
    auto* button = window.GetRequestAvailableButton();
    ASSERT_TRUE(button);
    // Bound by reference, so the later checks read the button's current label without fetching it
    // again.
    const auto& text = button->Get<SelectableButton>()->Text();
    EXPECT_TRUE(text.starts_with("요청")) << text;
    EXPECT_EQ(window.GetNotification().GetType(), Type::Normal);

    // The time in the message is when the request will be done. Until then it can be cancelled,
    // and no other request is left to start.
    Connections::Frontend().Handle(Messages::SupportRequestUpdated{"box", Times::ServerTime() + 5});
    ui.Step(0.1);
    EXPECT_EQ(text, "요청 취소");
    EXPECT_EQ(window.GetRequestAvailableButton(), nullptr);
    // Six seconds go past the end set 5 seconds ahead, so there is a reward to fetch. The
    // notification is read at once, the label after a refresh.
    ui.Step(6);
    EXPECT_EQ(window.GetNotification().GetType(), Type::Important);
    window.Refresh();
    EXPECT_EQ(text, "보상 받기");
}
}
