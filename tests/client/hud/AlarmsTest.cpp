/*
 * Sends alarms, rewards, messages and news to the alarm group and moves time on by steps to see
 * what is visible when. Cards gather in a pile, rewards are announced one after another in widgets
 * of their own, and news pass in a strip. Open windows, a fight and the death screen each hold
 * some of these back, and the tests check that what waited still gets its time. Those without the
 * Alarms fixture reset the connections themselves.
 */
#include "hud/alarms/AlarmGroup.h"

#include "combat/CombatSystem.h"
#include "core/Times.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "hud/alarms/AlarmWidget.h"
#include "hud/alarms/MessageWidget.h"
#include "hud/alarms/RewardSentence.h"
#include "hud/alarms/RewardWidget.h"
#include "messages/progression/Rewarded.h"
#include "messages/social/News.h"
#include "net/Connections.h"
#include "progression/rewards/ReceiveRewardsPopup.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"

namespace {

using UI::Alarm::RewardEffectType;
using UI::Alarm::RewardWidget;

class Alarms : public testing::Test {
protected:
    ~Alarms() override { Connections::Reset(); }

    // Has to stand before the reference below, which is looked up among the scenes that this
    // loads.
    ScreenTest ui{{{"AlarmGroup", ""}}};
    UI::Alarm::AlarmGroup& alarms = *UIManager::FindScript<UI::Alarm::AlarmGroup>();

    // Looks the widgets up anew at each call, because cards come and go between two steps.
    template <class T>
    std::vector<T*> Shown() {
        return alarms.Object().GetAllInChildren<T>();
    }
};

TEST_F(Alarms, PileUpAndCanBeTapped) {
    int opened = 0;
    alarms.ShowAlarm("one", "alarm_mail", 60);
    // A time of 60 is far beyond the steps of this test, so only the tap can remove the card.
    alarms.ShowAlarm("two", "alarm_mail", 60, [&] { ++opened; });
    ui.Step(1);
    auto cards = Shown<UI::Alarm::AlarmWidget>();
    ASSERT_EQ(cards.size(), 2u);
    EXPECT_GT(cards[0]->Place().LocalPosition().y, cards[1]->Place().LocalPosition().y) << "the newest lies below";

    cards[1]->OnClick();
    // The second tap comes before the next step, while the card still exists, and must not call
    // the callback again.
    cards[1]->OnClick();
    ui.Step(1);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(Shown<UI::Alarm::AlarmWidget>().size(), 1u);
}

TEST_F(Alarms, TellTheMostImportantFirst) {
    const auto shown = [this] {
        const auto widgets = Shown<UI::Alarm::RewardWidget>();
        return widgets.empty() ? "" : widgets[0]->Object().FindBelow("Main")->Get<engine::ui::Label>()->Text();
    };
    // The last argument holds the announcement back. It is as important as "level" and was sent
    // first, but the test ends after 0.2 + 3 + 5 = 8.2, long before 60, so it never shows.
    alarms.RewardAlarm({.Main = "later"}, RewardEffectType::LevelUp, 60);
    alarms.RewardAlarm({.Main = "hunt"}, RewardEffectType::Hunt);
    alarms.RewardAlarm({.Main = "level"}, RewardEffectType::LevelUp);
    ui.Step(0.2);
    EXPECT_EQ(shown(), "level");
    ui.Step(3);
    EXPECT_EQ(shown(), "hunt");
    ui.Step(5);
    EXPECT_EQ(shown(), "");
}

// Discoveries of equal rank keep the order in which they were sent. "cave" is there at 1, "lake"
// has followed by 4, and by 9 both are over.
TEST_F(Alarms, TypeWhatWasDiscoveredThenMakeRoom) {
    alarms.RewardAlarm({.Main = "cave", .Sub = "discovered"}, RewardEffectType::ExplorePOI);
    alarms.RewardAlarm({.Main = "lake", .Sub = "discovered"}, RewardEffectType::ExplorePOI);
    const auto shown = [this] {
        const auto widgets = Shown<UI::Alarm::TypingRewardWidget>();
        return widgets.empty() ? "" : widgets[0]->Object().FindBelow("Main")->Get<engine::ui::Label>()->Text();
    };
    ui.Step(1);
    EXPECT_EQ(shown(), "cave");
    ui.Step(3);
    EXPECT_EQ(shown(), "lake");
    ui.Step(5);
    EXPECT_EQ(shown(), "");
}

TEST_F(Alarms, GoOnWhereAWindowInterruptedThem) {
    alarms.RewardAlarm({.Main = "hunt"}, RewardEffectType::Hunt);
    ui.Step(2.5);
    auto& announcement = *Shown<UI::Alarm::RewardWidget>().at(0);
    // The announcement has been up for 2.5 and is then paused for 5. If the pause counted, it
    // would be gone on return; instead it is still active and ends within 1 more, at 3.5 of its
    // own time.
    announcement.Pause(true);
    ui.Step(5);
    announcement.Pause(false);
    EXPECT_TRUE(announcement.Object().IsActive());
    ui.Step(1);
    EXPECT_FALSE(announcement.Object().IsActive());
}

TEST(AlarmsBesideWindows, WaitUntilTheirRewardsWereSeen) {
    ScreenTest ui{{{"AlarmGroup", ""}, {"PopupGroup", ""}}};
    ui.Step();
    const auto isTold = [] {
        const auto banners = UIManager::FindScript<UI::Alarm::AlarmGroup>()->Object().GetAllInChildren<RewardWidget>();
        return !banners.empty();
    };
    UI::Alarm::AlarmGroup::RewardAlarm({.Main = "friend"}, RewardEffectType::Faction);
    ui.Step(0.5);
    EXPECT_TRUE(isTold());
    // The banner is already up when the window opens, so it has to step aside and come back once
    // the window is hidden, not just wait its turn.
    auto* rewards = UIManager::Popup()->FindTooltip<ReceiveRewardsPopup>();
    rewards->ShowMissionRewarded({}, nullptr);
    ui.Step(0.5);
    EXPECT_FALSE(isTold()) << "it would lie over the window";
    rewards->Hide();
    ui.Step(0.5);
    EXPECT_TRUE(isTold());
    Connections::Reset();
}

TEST(AlarmsBesideWindows, LeaveTitlesAndTabsFree) {
    struct Case {
        int Width, Height;
        std::string_view Title;
        bool IsInBar;
    };
    // The long title fits beside the card on the wide screen only; on the narrow one the short
    // title leaves enough room.
    constexpr Case Cases[] = {
        {1280, 720, "Long title", true}, {720, 1280, "Bag", true}, {720, 1280, "Long title", false}};
    // Breaks off where the title's text belongs. The test adds the quoted title and then closes
    // the set, the child, the list of children and the page.
    constexpr std::string_view Page =
        R"({"name": "Page", "components": {"Panel": {"Depth": 20}, "UIBase": {"_uiType": "Openable", "_anchorType": "Fullscreen"}}, "children": [
        {"use": "layouts/common/TitleBar", "set": {"Title:Label.Text": )";
    for (const auto& [width, height, title, isInBar] : Cases) {
        ScreenTest ui{{{"AlarmGroup", ""}, {"Page", engine::Concat(Page, '"', title, "\"}}]}")}}, width, height};
        ui.Get<UIBase>("Page").Open();
        ui.Step(0.5);
        UI::Alarm::AlarmGroup::ShowAlarm("letter", "alarm_mail", 60);
        ui.Step(2);
        const float top = ui.Get<ScreenAreaMask>("AlarmGroup/Alarms/Pile").Area().Top();
        // The origin is the middle of the screen, so the lower edge of a bar 80 high lies at 720 /
        // 2 - 80 = 280, or at 560 when the screen is 1280 high.
        const float bar = static_cast<float>(height) / 2 - 80;
        const auto& pile = ui.Get<engine::ui::Widget>("AlarmGroup/Alarms/Pile");
        EXPECT_EQ(pile.Alpha() > 0, isInBar) << width << ", " << title << ": without room, the card waits";
        // The place is compared only where the card has room; otherwise it is invisible and its
        // position says nothing.
        EXPECT_TRUE(!isInBar || top > bar) << width << ", " << title << ": " << top;
        Connections::Reset();
    }
}

TEST(AlarmsBesideWindows, ComeOneByOneWhileAPageIsOpen) {
    constexpr const char* Page =
        R"({"name": "Page", "components": {"Panel": {"Depth": 20}, "UIBase": {"_uiType": "Openable", "_anchorType": "Fullscreen"}}})";
    ScreenTest ui{{{"AlarmGroup", ""}, {"Page", Page}}};
    for (const char* text : {"first", "second"})
        UI::Alarm::AlarmGroup::ShowAlarm(text, "alarm_mail", 3);
    // Puts a space behind each text, so that two cards at once would show up as a longer string.
    // That is why the expected texts end in a space.
    const auto shown = [&ui] {
        std::string texts;
        for (auto* card :
             UIManager::FindScript<UI::Alarm::AlarmGroup>()->Object().GetAllInChildren<UI::Alarm::AlarmWidget>())
            texts += card->Object().FindBelow("Text")->Get<engine::ui::Label>()->Text() + ' ';
        return texts;
    };
    ui.Step(1);
    ui.Get<UIBase>("Page").Open();
    ui.Step(1);
    EXPECT_EQ(shown(), "second ");
    // Both cards last 3. By now 1 + 1 + 3 = 5 have passed, and "first" is still there because its
    // time stood still while "second" was shown alone.
    ui.Step(3);
    EXPECT_EQ(shown(), "first ");
    Connections::Reset();
}

// What the fight itself has to say comes at once, and all waits while the player reads how he died.
TEST_F(Alarms, WaitForTheEndOfAFight) {
    const engine::ui::Widget& pile = ui.Get<engine::ui::Widget>("AlarmGroup/Alarms/Pile");
    const auto isDiscoveryTold = [this] { return !Shown<UI::Alarm::TypingRewardWidget>().empty(); };
    const auto isMessageShown = [this] { return !Shown<UI::Alarm::MessageWidget>().empty(); };
    alarms.ShowAlarm("letter", "alarm_mail", 2);
    ui.Step(1);
    EXPECT_GT(pile.Alpha(), 0);

    // The letter has used 1 of its 2 when the fight begins. During the fight the pile fades out
    // and the discovery is held back, while the pushed message appears within 0.5.
    CombatSystem::Instance().SetCombatMode(true);
    alarms.RewardAlarm({.Main = "animal"}, RewardEffectType::AnimalDiscovered);
    alarms.PushMessage("", "five seconds", 1);
    ui.Step(0.5);
    EXPECT_TRUE(isMessageShown());
    ui.Step(5);
    EXPECT_EQ(pile.Alpha(), 0);
    EXPECT_FALSE(isDiscoveryTold());

    alarms.SetVisible(false, "Death", 0);
    // The fight ends while the alarms are hidden under the name "Death". Either reason is enough
    // to hold them, so nothing may appear before that name is made visible again.
    CombatSystem::Instance().SetCombatMode(false);
    alarms.PushMessage("", "the fight is over", 1);
    ui.Step(5);
    EXPECT_FALSE(isMessageShown() || isDiscoveryTold() || pile.Alpha() > 0);
    alarms.SetVisible(true, "Death", 0);
    ui.Step(0.5);
    EXPECT_TRUE(isMessageShown());
    EXPECT_GT(pile.Alpha(), 0) << "its time stood still";
    // The discovery is expected only now, after the pushed message with its time of 1 has had its
    // turn.
    ui.Step(1.5);
    EXPECT_TRUE(isDiscoveryTold());
}

TEST_F(Alarms, LetNewsPassUntilTheyAreOver) {
    const engine::ui::Widget& strip = ui.Get<engine::ui::Widget>("AlarmGroup/News/Below Popups/Strip");
    Connections::Frontend().Handle(
        Messages::NotificationAdded{.Id = "a", .Until = Times::ServerTime() + 2, .Period = 60, .Text = "news"});
    ui.Step(1);
    EXPECT_GT(strip.Alpha(), 0.9f);
    // By then 11 have passed and the end, 2 after the start, is long over.
    ui.Step(10);
    EXPECT_EQ(strip.Alpha(), 0);
}

TEST(RewardSentences, NameWhatThePlayerGot) {
    TestApp app;
    // "동굴" ends in a consonant and so needs the particle "을" in the sentence.
    Messages::Rewarded rewarded{.Effect = Messages::ExplorePOIEffect{.PoiName = {"동굴"}}};
    // The zeros are there to be left out: neither the skill points nor the will may get a line.
    // The rest follows in the order of discovery, experience, ability and item.
    rewarded.Reward = {.Exp = 30,
                       .SkillPoints = 0,
                       .Abilities = {{{Shared::Ability::Basic::Strength, 2}, {Shared::Ability::Basic::Will, 0}}}};
    rewarded.Reward.Items = std::vector<Messages::RewardItem>{{.Count = 3, .NameGettext = {"돌"}}};
    EXPECT_EQ(UI::Alarm::MakeRewardedComment(rewarded), "동굴을 발견했습니다\n경험치 +30\n힘 +2\n돌 3개");
}
}
