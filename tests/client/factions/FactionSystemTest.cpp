/*
 * Sends faction, mission and support request messages to the frontend connection and checks what
 * the faction system makes of them: points and levels, news, mission states, to-do entries and
 * reward texts. Messages act on state that is kept between them, so many tests send a first one as
 * a baseline and then a changed copy. Time limits and finished requests are reached by running the
 * app.
 */
#include "factions/FactionSystem.h"

#include <gmock/gmock.h>

#include "core/Json.h"
#include "core/Session.h"
#include "core/Times.h"
#include "factions/Faction.h"
#include "factions/MissionToDo.h"
#include "messages/progression/SupportRequest.h"
#include "net/Connections.h"
#include "progression/ToDoListSystem.h"
#include "tests/support/TestApp.h"

namespace {

using Shared::Faction::FactionType;
using Shared::Faction::MissionTodoOrder;
using Shared::Faction::MissionTodoType;
using MissionState = FactionSystem::MissionState;

class FactionSystem_ : public testing::Test {
protected:
    // The handler keeps each mission state that is announced, so tests can tell "nothing
    // announced" from "announced as idle".
    FactionSystem_() {
        Yaml::Factions::Initialize(std::make_shared<Yaml::Factions>(Utils::Json::Read<Yaml::Factions>(
            R"({"2": {"name": {"Firm": null}, "level_thresholds": [100, 300, 600]}})")));
        Yaml::TalksYaml::Initialize(std::make_shared<Yaml::TalksYaml>(Utils::Json::Read<Yaml::TalksYaml>(
            R"({"2": [{"friendship_point": 0}, {"friendship_point": 150}, {"friendship_point": 300}]})")));
        factions.MissionStateUpdated.Add([this](MissionState state) { states.push_back(state); });
    }
    ~FactionSystem_() override { Connections::Reset(); }

    template <class T>
    static void Handle(const T& message) {
        Connections::Frontend().Handle(message);
    }
    // A mission with a start time counts as begun; once the time is taken away, it is merely
    // offered.
    static Messages::Mission Begun(std::vector<Messages::MissionToDo> todos) {
        return {
            .Id = "m", .Faction = FactionType::TheFirm, .Todos = std::move(todos), .StartedAt = Times::ServerTime()};
    }

    // Declared first, so the app is there before the systems are asked for and goes away after the
    // other members.
    TestApp app;
    FactionSystem& factions = FactionSystem::Instance();
    Logic::Faction::Faction& firm = *factions.GetFaction(FactionType::TheFirm);
    std::vector<MissionState> states;
};

TEST_F(FactionSystem_, TellsHowMuchAmityRoseAndWhatIsNewToTalkAbout) {
    int gain = 0;
    factions.FactionPointChanged.Add([&](auto&, int points) { gain = points; });
    // The first report only sets the baseline: 200 points already pass the talk at 150, yet
    // neither a gain nor a new talk is announced.
    Handle(Messages::Factions{{{FactionType::TheFirm, 200, 2}}});
    EXPECT_FALSE(firm.GetTalkNotification()) << "what was reached before is no news";
    EXPECT_EQ(gain, 0);
    // The gain is 310 - 200 = 110, and passing 300 on the way opens the third talk.
    Handle(Messages::Factions{{{.Type = FactionType::TheFirm, .Point = 310, .Level = 3, .PointBefore = 200}}});
    EXPECT_EQ(gain, 110);
    EXPECT_TRUE(firm.GetTalkNotification());
    EXPECT_EQ(factions.GetFaction(FactionType::Invalid), nullptr);
    EXPECT_FALSE(factions.IsFactionEnabled(FactionType::Lama));
}

TEST_F(FactionSystem_, MeasuresAmityWithinItsLevel) {
    const struct {
        // The thresholds 100, 300 and 600 are totals. Level 2 runs from 100 to 300, so 150 points
        // show as 50 of 200; at level 3 the 9999 points are cut to the full 600 - 300 = 300.
        int Level, Point, Current, Max;
    } cases[] = {{1, 40, 40, 100}, {2, 150, 50, 200}, {3, 9999, 300, 300}};
    for (const auto& [level, point, current, max] : cases) {
        firm.Level = level;
        firm.Point = point;
        int shownCurrent = 0, shownMax = 0;
        firm.GetFactionGaugeValues(shownCurrent, shownMax);
        EXPECT_EQ(shownCurrent, current) << level;
        EXPECT_EQ(shownMax, max) << level;
    }
}

TEST_F(FactionSystem_, KnowsWhetherAMissionWaits) {
    Messages::MissionInfos infos;
    Handle(infos);
    EXPECT_TRUE(states.empty()) << "the factions are not known yet";
    // The faction list makes up for the mission message that came too early, and now a state is
    // announced.
    Handle(Messages::Factions{{{FactionType::TheFirm, 0, 1, 0}}});
    EXPECT_EQ(states.back(), MissionState::Idle);
    // The activation time has passed and no mission is there, so one can be fetched.
    infos.MissionActivatesAt[FactionType::TheFirm] = Times::ServerTime() - 1;
    Handle(infos);
    EXPECT_EQ(states.back(), MissionState::Ready);
    infos.Missions = {Begun({})};
    Handle(infos);
    EXPECT_EQ(states.back(), MissionState::Idle);
    infos.Missions[0].StartedAt.reset();
    Handle(infos);
    EXPECT_EQ(states.back(), MissionState::Ready) << "it is offered";
}

TEST_F(FactionSystem_, KeepsBegunMissionsOnTheToDoList) {
    auto& list = ToDoListSystem::Instance();
    const Messages::MissionToDo wood{.Type = MissionTodoType::Collect, .Label = {"Wood"}, .GoalCount = 2};
    // Stone may be done alongside wood, while the delivery below has to wait until what comes
    // before it is done.
    const Messages::MissionToDo stone{
        .Label = {"Stone"}, .Order = MissionTodoOrder::StartWithPrev, .Progress = 0, .GoalCount = 1};
    const Messages::MissionToDo give{.Type = MissionTodoType::Delivery,
                                     .Label = {"Give"},
                                     .Order = MissionTodoOrder::StartAfterPrev,
                                     .GoalCount = 1};
    Messages::MissionInfos infos{.Missions = {Begun({wood, stone, give})}};
    infos.Missions[0].TimeLimit = 600;
    Handle(infos);
    app.Frames(3);
    // The entry is fetched once and read after later messages, so the system has to update it in
    // place instead of making a new one.
    const auto entry = FactionSystem::FindFactionToDoCollection(FactionType::TheFirm);
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->GetCurrentToDo()->DisplayText, "Wood");
    // Wood is now complete with 2 of 2 but stays current, because stone began together with it and
    // is still open. Only when both are done does the delivery take over.
    infos.Missions[0].Todos[0].Progress = 2;
    Handle(infos);
    EXPECT_EQ(entry->GetCurrentToDo()->DisplayText, "Wood") << "where stone is found as well";
    infos.Missions[0].Todos[1].Progress = 1;
    Handle(infos);
    EXPECT_EQ(entry->GetCurrentToDo()->MissionType, MissionTodoType::Delivery);

    app.Run(2);
    // Of the 600 seconds about two have passed, so the text reads 09:5 and some digit; leaving
    // that digit out keeps the check free of exact timing. The time stands with the last to-do.
    EXPECT_TRUE(entry->ToDoList.back()->LocalText.find("남은 시간 09:5") != std::string::npos)
        << entry->ToDoList.back()->LocalText;
    infos.Missions[0].Todos.pop_back();
    Handle(infos);
    EXPECT_EQ(entry->ToDoList.size(), 2u);
    // A message without missions takes the faction's whole collection off the list.
    Handle(Messages::MissionInfos{});
    EXPECT_EQ(list.FindCollection("Faction.2"), nullptr);
}

TEST_F(FactionSystem_, ListsMissionsAgainAfterACutLineWithoutMakingNewsOfThem) {
    std::vector<bool> news;
    // The flag is turned round, so true in the list means that an entry was announced as new.
    ToDoListSystem::Instance().Added.Add([&](ToDoCollection&, bool immediately) { news.push_back(!immediately); });
    const Messages::MissionInfos infos{.Missions = {Begun({{.Label = {"Wood"}, .GoalCount = 2}})}};
    for (int i = 0; i < 2; ++i) {
        Handle(infos);
        app.Run(1.5);
        // Dropping the line clears the entry. The second round therefore adds it again instead of
        // finding it there, but immediately, as the player has seen it before.
        Session::PreReconnect();
    }
    EXPECT_THAT(news, testing::ElementsAre(true, false));
}

TEST_F(FactionSystem_, TellsWhenTheNextSupportRequestIsDone) {
    using Logic::Notification::Type;
    firm.Level = 1;
    // The third request needs level 5 while the firm has 1, so it must not count as available once
    // the other two have started.
    firm.SupportRequests = {{.RequestId = "soon", .Level = 1}, {.RequestId = "late", .Level = 1}, {.Level = 5}};
    int finished = 0;
    factions.SupportRequestFinished.Add([&] { ++finished; });
    EXPECT_EQ(firm.GetSupportNotification(), Type::Normal);
    const double now = Times::ServerTime();
    Handle(Messages::SupportRequestUpdated{"soon", now + 30});
    Handle(Messages::SupportRequestUpdated{"late", now + 90});
    EXPECT_EQ(firm.GetSupportNotification(), std::nullopt);
    // After 31 seconds only the request due at 30 is done; another 60 bring the clock to 91, past
    // the one due at 90.
    app.Run(31);
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(firm.GetSupportNotification(), Type::Important);
    app.Run(60);
    EXPECT_EQ(finished, 2);
    // A message without a time takes the start back. The other request still counts as started
    // although its time is over.
    Handle(Messages::SupportRequestUpdated{"late", std::nullopt});
    EXPECT_TRUE(factions.IsSupportRequestStarted(FactionType::TheFirm, "soon"));
    EXPECT_FALSE(factions.IsSupportRequestStarted(FactionType::TheFirm, "late"));
}

TEST_F(FactionSystem_, WritesRewardsInOneLine) {
    Messages::Mission mission;
    EXPECT_EQ(FactionSystem::MissionRewardToString(mission), "");
    Messages::RewardInfo& reward = mission.Reward.emplace();
    // Experience is written even when it is 0, as it has been set, while a faction with 0 points
    // is left out. An item whose prototype is not known appears under its id.
    reward.Exp = 0;
    reward.FriendshipPoint = {{FactionType::TheFirm, 30}, {FactionType::Lama, 0}};
    reward.Currency = {{Shared::Economy::Currency::TStone, 1500}};
    reward.Items = {{.PrototypeId = "unknown", .Count = 3}};
    EXPECT_EQ(FactionSystem::MissionRewardToString(mission),
              "[icon=faction_amity] 30  <t_stone/> 1,500  [icon=icon_exp] 0  unknown x 3");
}
}
