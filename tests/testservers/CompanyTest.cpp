// What players do together, and what the servers tell them of each other.

#include "gamedata/InteractionVerbs.h"
#include "messages/buildings/Cargo.h"
#include "messages/buildings/ClanWarphole.h"
#include "messages/buildings/Estate.h"
#include "messages/buildings/TutorialBoat.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/Death.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/entities/Survival.h"
#include "messages/progression/Faction.h"
#include "messages/progression/Mission.h"
#include "messages/progression/Rewarded.h"
#include "messages/progression/Skills.h"
#include "messages/social/Chat.h"
#include "messages/social/Clan.h"
#include "messages/social/ClanAllies.h"
#include "messages/social/ClanMembers.h"
#include "messages/social/Conversation.h"
#include "messages/social/Emotions.h"
#include "messages/social/Mail.h"
#include "messages/social/Party.h"
#include "messages/social/Social.h"
#include "messages/social/Timeline.h"
#include "messages/world/Cheat.h"
#include "messages/world/Options.h"
#include "messages/world/Touch.h"
#include "tests/testservers/TwoPlayers.h"
#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/ChatServer.h"
#include "testservers/Ground.h"
#include "testservers/Society.h"
#include "testservers/Tribes.h"
#include "testservers/rules/EstateRules.h"

TEST(Company, BuildsOneRaftAndFindsEachOtherAgain) {
    TwoPlayers players;
    Messages::TutorialBoatSessions seen;
    std::vector<std::string> colleagues;
    players.Second->On<Messages::TutorialBoatSessions>([&](const auto& crews) { seen = crews; });
    players.First.On<Messages::FollowTutorialColleagues>([&](const auto& message) { colleagues = message.Colleagues; });
    ASSERT_TRUE(players.Enter("player-1", "player-2"));

    TestServers::Belongings& things = players.Play.Server.Things();
    std::vector<std::string> logs;
    for (int i = 0; i < 5; ++i) {
        things.Of("player-1").Bag.push_back(things.Make("log"));
        logs.push_back(things.Of("player-1").Bag.back().Id);
    }
    players.First.Send(Messages::ParticipateTutorialBoat{});
    players.Second->Send(Messages::ParticipateTutorialBoat{});
    players.First.Send(Messages::PutMaterialsIntoTutorialBoat{.Materials = {{"log", logs}}});
    ASSERT_TRUE(players.Until([&] { return seen.Sessions.size() == 1 && seen.Sessions[0].Materials.Get("log") > 0; }));
    EXPECT_THAT(seen.Sessions[0].Players, testing::UnorderedElementsAre("player-1", "player-2"));
    EXPECT_EQ(seen.Sessions[0].Materials.Get("log"), 3) << "it needs no more";

    players.First.Send(Messages::DepartTutorialFor{.TargetRegionId = TestServers::GameServer::SecondIslandId});
    players.First.Send(Messages::Auth{.EntityId = "player-1"});
    players.First.Send(Messages::Ready{});
    EXPECT_TRUE(players.Until([&] { return !colleagues.empty(); }));
    EXPECT_EQ(colleagues, std::vector<std::string>{"player-2"});
}

TEST(Company, TakesInvitationsBackWhenTheLeaderLeaves) {
    TwoPlayers players;
    std::optional<Messages::Party> invited;
    players.Second->On<Messages::Party>([&](const Messages::Party& party) { invited = party; });
    ASSERT_TRUE(players.Enter());
    players.First.Send(Messages::InviteIntoParty{"neighbour"});
    ASSERT_TRUE(players.Until([&] { return invited && invited->Info; }));
    EXPECT_FLOAT_EQ(invited->Info->LeaderStatus.Health.y, 120) << "as his body is";
    players.First.Send(Messages::LeaveParty{});
    EXPECT_TRUE(players.Until([&] { return !invited->Info; }));
}

TEST(Company, KeepsWhoHasJoinedBeforeHisInvitationIsTakenBack) {
    TwoPlayers players;
    std::optional<Messages::Party> party;
    players.Second->On<Messages::Party>([&](const Messages::Party& news) { party = news; });
    ASSERT_TRUE(players.Enter());
    players.First.Send(Messages::InviteIntoParty{"neighbour"});
    ASSERT_TRUE(players.Until([&] { return party && party->Info; }));
    players.Second->Send(Messages::JoinIntoParty{});
    ASSERT_TRUE(players.Until([&] { return party->Info->MemberStatus.front().Item2; }));
    players.First.Send(Messages::RejectPartyInvitation{"neighbour"});
    players.First.Send(Messages::MakeParty{});  // tells them how it is now
    party.reset();
    ASSERT_TRUE(players.Until([&] { return party.has_value(); }));
    EXPECT_TRUE(party->Info);
}

TEST(Company, SeesWhoHasFallenBeforeItCame) {
    TwoPlayers players;
    std::optional<Messages::AppearPlayer> robin;
    ASSERT_TRUE(players.Enter());
    bool isDone = false;
    players.First.Send(Messages::Cheat{"die"}).On<Messages::Info>([&](const auto&) { isDone = true; });
    ASSERT_TRUE(players.Until([&] { return isDone; }));
    players.Second->On<Messages::AppearPlayer>([&](const Messages::AppearPlayer& player) {
        if (player.EntityId == "robin")
            robin = player;
    });
    players.Second->Send(Messages::Ready{});
    ASSERT_TRUE(players.Until([&] { return robin.has_value(); }));
    EXPECT_FLOAT_EQ(robin->Survival.Life->Get(players.Play.Server.Now()), 0);
}

TEST(Company, LetsWhoeverTakesItsLetterIntoTheTribe) {
    TwoPlayers players;
    std::string letter;
    std::optional<Messages::TimelineLog> news;
    int gifts = 0;
    players.Second->On<Messages::MailPut>([&](const Messages::MailPut& put) { letter = put.Mail.Id; });
    players.Second->On<Messages::Rewarded>([&](const auto&) { ++gifts; });
    players.First.On<Messages::TimelineLog>([&](const Messages::TimelineLog& log) { news = log; });
    ASSERT_TRUE(players.Enter());
    players.First.Send(Messages::InviteToClan{"neighbour"});
    ASSERT_TRUE(players.Until([&] { return !letter.empty(); }));
    players.Second->Send(Messages::AcceptMails{{letter}});
    ASSERT_TRUE(players.Until([&] { return news.has_value(); }));
    EXPECT_EQ(news->Type, Shared::System::TimelineEvent::ClanMemberApproved);
    EXPECT_EQ(news->AgentEntityId, "neighbour");
    EXPECT_EQ(players.Play.Server.Tribes->Of("neighbour"), players.Play.Server.Tribes->Of("robin"));
    EXPECT_EQ(gifts, 0) << "nothing was attached";
}

TEST(Company, ReachesNoRankAboveItsOwn) {
    using Shared::Clan::Permissions, Shared::Clan::UserType;
    TwoPlayers players;
    ASSERT_TRUE(players.Enter());
    TestServers::Tribes& tribes = *players.Play.Server.Tribes;
    constexpr int Chief = 0, Sailor = 1, Carpenter = 2, Novice = 3, New = 4;
    tribes.Find("tide")->Add("neighbour", Carpenter);
    tribes.Find("tide")->Record.RoleInfos["2"].Permissions = Permissions(2 + 4);  // who may promote, and edit ranks
    const auto isDone = [&](R7Network::Connection& player, const auto& request) {
        std::optional<bool> isAgreed;
        player.Send(request)
            .template On<Messages::OK>([&](const auto&) { isAgreed = true; })
            .template On<Messages::Error>([&](const auto&) { isAgreed = false; });
        players.Until([&] { return isAgreed.has_value(); });
        return isAgreed == true;
    };
    R7Network::Connection& carpenter = *players.Second;
    using Promotion = Messages::SetClanMemberRole;
    EXPECT_TRUE(isDone(carpenter, Promotion{"sora", Carpenter}));
    EXPECT_FALSE(isDone(carpenter, Promotion{"neighbour", Chief}));
    EXPECT_FALSE(isDone(carpenter, Promotion{"mina", Novice}));
    EXPECT_FALSE(isDone(carpenter, Messages::SetMemberRoleGrades{{{Carpenter, 1}, {Sailor, 2}}}));
    EXPECT_FALSE(isDone(carpenter, Messages::RemoveMemberRole{Chief, Novice}));
    EXPECT_TRUE(isDone(carpenter, Messages::SetMemberRoleInfo{New, {New, "Scout", 4, {}, UserType::Root}}));
    EXPECT_EQ(tribes.Find("tide")->Record.RoleInfos["4"].UserType, UserType::Normal);

    EXPECT_FALSE(isDone(players.First, Promotion{"robin", Novice})) << "nobody else leads them";
    EXPECT_TRUE(isDone(players.First, Promotion{"mina", Chief}));
    EXPECT_TRUE(isDone(players.First, Promotion{"robin", Novice}));
}

TEST(Company, AlliesItselfOnlyWhenBothChiefsWantIt) {
    TwoPlayers players;
    Messages::AllySlots tide, dusk;
    players.First.On<Messages::AllySlots>([&](const Messages::AllySlots& slots) { tide = slots; });
    players.Second->On<Messages::AllySlots>([&](const Messages::AllySlots& slots) { dusk = slots; });
    ASSERT_TRUE(players.Enter());
    TestServers::Tribes& tribes = *players.Play.Server.Tribes;
    players.Second->Send(Messages::MakeClan{"Dusk", Shared::Economy::Currency::TStone});
    ASSERT_TRUE(players.Until([&] { return tribes.Of("neighbour"); }));
    const std::string id = tribes.Of("neighbour")->Record.Id;
    const auto slotOf = [](const Messages::AllySlots& slots, const std::string& clanId) {
        const auto found = std::ranges::find(slots.Slots, clanId, &Messages::AllySlot::ClanId);
        return found == slots.Slots.end() ? Messages::AllySlot() : *found;
    };
    using Shared::Clan::AllySlotState;

    players.First.Send(Messages::SuggestAlly{id});
    ASSERT_TRUE(players.Until([&] { return slotOf(dusk, "tide").State == AllySlotState::BeenSuggested; }));
    players.Play.Server.ClockAhead += 60;
    players.Play.Step();
    EXPECT_FALSE(slotOf(tide, id).IsAlly) << "she hasn't answered";
    players.Second->Send(Messages::AcceptSuggestion{"tide"});
    ASSERT_TRUE(players.Until([&] { return slotOf(tide, id).IsAlly && slotOf(dusk, "tide").IsAlly; }));

    players.Second->Send(Messages::SuggestBreak{"tide"});
    ASSERT_TRUE(players.Until([&] { return slotOf(tide, id).State == AllySlotState::BeenSuggested; }));
    players.Play.Server.ClockAhead += 1.1 * TestServers::Day;
    ASSERT_TRUE(players.Until([&] { return slotOf(tide, id).State == AllySlotState::Solid; })) << "he doesn't want it";
    EXPECT_TRUE(slotOf(dusk, "tide").IsAlly);
    players.Second->Send(Messages::LeaveClan{});
    EXPECT_TRUE(players.Until([&] { return !slotOf(tide, id).ClanId; }));
}

TEST(Company, HelpsItsFallenOnAnyIsland) {
    TwoPlayers players;
    std::string helper;
    players.First.On<Messages::ResurrectionReady>(
        [&](const Messages::ResurrectionReady& offer) { helper = offer.HelperEntityId; });
    for (const char* player : {"robin", "neighbour"})
        players.Play.Server.Abroad[player] = {.Id = "market", .TerrainId = "home"};
    ASSERT_TRUE(players.Enter());
    players.First.Send(Messages::Cheat{"die"});
    bool isOffered = false;
    players.Until([&] {
        players.Second->Send(Messages::Touch{.EntityId = "robin"}).On<Messages::Touched>([&](const auto& touched) {
            isOffered =
                std::ranges::count(touched.Interactions, static_cast<int>(InteractionData::Interaction::Resurrect)) > 0;
        });
        return isOffered;
    });
    ASSERT_TRUE(isOffered);
    players.Second->Send(Messages::Resurrect{"robin", 80});
    ASSERT_TRUE(players.Until([&] { return !helper.empty(); }));
    EXPECT_EQ(helper, "neighbour");
}

TEST(Company, WinsItsBaseBackAndPaysToHurryThereInTimesOfWar) {
    PlayedConnection play;
    Messages::EstateLicenses estates;
    int refusals = 0, warps = 0;
    play.Client->On<Messages::Teleported>([&](const auto&) { ++warps; });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "robin"});
    play.Client->Send(Messages::Ready{});
    const auto holdsBase = [&] {
        play.Client->Send(Messages::GetEstateLicenses{})
            .On<Messages::EstateLicenses>([&](const Messages::EstateLicenses& now) { estates = now; });
        return estates.ClanCargoWaphole && estates.ClanCargoWaphole->BattleInfo;
    };
    const auto visit = [&](std::optional<Money> cost) {
        play.Client->Send(Messages::VisitEstate{"tide", Shared::Estate::OwnerType::ClanWarphole, cost})
            .On<Messages::Error>([&](const auto&) { ++refusals; });
    };
    play.Client->Send(Messages::OccupyCargoWarphole{.Tile = {80, 41}});
    ASSERT_TRUE(play.Until(holdsBase));
    play.Client->Send(Messages::Cheat{"war lost"});
    ASSERT_TRUE(play.Until([&] { return !holdsBase() && estates.ClanCargoWaphole->UnoccupiedBy; }));
    play.Client->Send(Messages::OccupyCargoWarphole{.Tile = {80, 41}});
    ASSERT_TRUE(play.Until(holdsBase));

    play.Server.ClockAhead += 1.5 * TestServers::Day;  // the truce is over
    visit({});
    ASSERT_TRUE(play.Until([&] { return warps == 1; })) << "he hasn't been there lately";
    ASSERT_TRUE(play.Until([&] {
        holdsBase();
        return estates.ClanCargoWarpholeVisitAvailableAt > play.Server.Now();
    }));
    visit({});
    EXPECT_TRUE(play.Until([&] { return refusals == 1; }));
    visit(Money(4, Shared::Economy::Currency::Gem));
    EXPECT_TRUE(play.Until([&] { return warps == 2; }));
}

TEST(Company, SendsItsCargoThroughTheWarpholeOfWhicheverTribe) {
    using InteractionData::Interaction;
    using Shared::Estate::AccessRights;
    for (const auto& [player, isMember] : {std::pair("sora", true), {"neighbour", false}}) {
        SCOPED_TRACE(player);
        TwoPlayers players;
        TestServers::GameServer& server = players.Play.Server;
        ASSERT_TRUE(players.Enter("robin", player));
        const auto warphole = std::ranges::find(server.Buildings->All, "cargo_warphole_in",
                                                [](const auto& entry) { return entry.second.Blueprint; });
        const Messages::AppearArtifact& look = warphole->second.Look;
        const auto offers = [&](Interaction verb) {
            std::optional<Messages::Touched> answer;
            players.Second->Send(Messages::Touch{look.EntityId, look.Tile, look.EntityType})
                .On<Messages::Touched>([&](const Messages::Touched& touched) { answer = touched; });
            EXPECT_TRUE(players.Until([&] { return answer.has_value(); }));
            EXPECT_THAT(answer->AccessDeniedInteractions, testing::IsEmpty());
            return std::ranges::count(answer->Interactions, static_cast<int>(verb)) > 0;
        };
        const auto send = [&](const std::string& destination) {
            TestServers::Belongings& things = server.Things();
            const std::string log = things.Of(player).Bag.emplace_back(things.Make("log")).Id;
            std::optional<bool> isSent;
            players.Second->Send(Messages::SendCargo{look.EntityId, look.Tile, {log}, {.EntityId = destination}})
                .On<Messages::CargoReceiver>([&](const auto&) { isSent = true; })
                .On<Messages::Error>([&](const auto&) { isSent = false; });
            EXPECT_TRUE(players.Until([&] { return isSent.has_value(); }));
            return isSent.value_or(false);
        };
        const auto isHeld = [&] { return server.Tribes->Find("tide")->HoldsBase(); };
        const auto mayBuild = [&] {
            return server.Buildings->Land->Grants(*server.SessionOf(player), look.Tile, AccessRights::Occupy);
        };

        bool isRefused = false;
        players.Second->Send(Messages::DeclareEstate{Shared::Estate::OwnerType::Player, {20, 10}})
            .On<Messages::Error>([&](const auto&) { isRefused = true; });
        EXPECT_TRUE(players.Until([&] { return isRefused; })) << "its ground is won, not declared";
        players.First.Send(Messages::OccupyCargoWarphole{look.EntityId, look.Tile});
        ASSERT_TRUE(players.Until(isHeld));
        ASSERT_TRUE(players.Until([&] {
            return server.Buildings->Land->EntryTo("tide", Shared::Estate::OwnerType::ClanWarphole).has_value();
        }));
        EXPECT_FALSE(offers(Interaction::StartToOccupyCargoWarphole));
        EXPECT_TRUE(offers(Interaction::WarpCargoToPrivate));
        EXPECT_EQ(offers(Interaction::WarpCargoToClan), isMember);
        EXPECT_EQ(mayBuild(), isMember);
        const auto fund = server.Tribes->Find("tide")->Record.Fund;
        EXPECT_TRUE(send(player));
        EXPECT_GT(server.Tribes->Find("tide")->Record.Fund, fund);
        EXPECT_EQ(send("tide"), isMember);

        players.First.Send(Messages::Cheat{"war lost"});
        ASSERT_TRUE(players.Until(
            [&] { return server.Tribes->Find("tide")->Base->BattleInfo->CycleUntil < server.Now() + 60; }));
        server.ClockAhead += 60;
        ASSERT_TRUE(players.Until([&] { return !isHeld(); }));
        EXPECT_EQ(offers(Interaction::StartToOccupyCargoWarphole), isMember);
        EXPECT_TRUE(offers(Interaction::WarpCargoToPrivate));
        EXPECT_FALSE(mayBuild());
    }
}

TEST(Company, GrowsByWhatItsMembersDoAndLeavesItsLandWithTheLast) {
    using Shared::Estate::OwnerType;
    PlayedConnection play;
    int declared = 0, refused = 0;
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "neighbour"});
    play.Client->Send(Messages::Ready{});
    const auto declare = [&](OwnerType owner) {
        play.Client->Send(Messages::DeclareEstate{owner, {30, 30}})
            .On<Messages::EstateLicense>([&](const auto&) { ++declared; })
            .On<Messages::Error>([&](const auto&) { ++refused; });
    };
    play.Client->Send(Messages::MakeClan{"Dusk", Shared::Economy::Currency::TStone});
    ASSERT_TRUE(play.Until([&] { return play.Server.Tribes->Of("neighbour"); }));
    play.Server.Tribes->Of("neighbour")->Record.Fund = 100'000;
    play.Server.Tribes->Of("neighbour")->Record.Exp = 999;
    play.Server.Did(play.Session(), "build", "campfire");
    EXPECT_EQ(play.Server.Tribes->Of("neighbour")->Record.Level, 2);
    declare(OwnerType::ClanEstate);
    declare(OwnerType::Player);
    ASSERT_TRUE(play.Until([&] { return declared == 1 && refused == 1; })) << "it belongs to the tribe";
    play.Client->Send(Messages::LeaveClan{});
    ASSERT_TRUE(play.Until([&] { return !play.Server.Tribes->Of("neighbour"); }));
    play.Step();
    declare(OwnerType::Player);
    EXPECT_TRUE(play.Until([&] { return declared == 2; }));
}

TEST(Company, SendsWhoeverComesTwiceAwayOnce) {
    TwoPlayers players;
    std::optional<Messages::Evicted> evicted;
    players.First.On<Messages::Evicted>([&](const Messages::Evicted& message) { evicted = message; });
    ASSERT_TRUE(players.Enter());
    players.Second->Send(Messages::Auth{.EntityId = "robin"});
    ASSERT_TRUE(players.Until([&] { return players.Play.TimesClosed == 1; }));
    ASSERT_TRUE(evicted);
    EXPECT_EQ(evicted->Reason, Shared::System::EvictionReason::Duplication);
    EXPECT_TRUE(players.Play.Server.Society->Find("robin")->Online) << "he plays on the other device";
}

TEST(Progress, IsToldWhenWorkTeachesSomething) {
    PlayedConnection play;
    Messages::Skills skills;
    std::optional<Messages::SkillCategoryExperienced> learned;
    int known = 0;  // when the news came
    constexpr auto Building = Shared::Skill::Category::Constructing;
    play.Client->On<Messages::Skills>([&](const Messages::Skills& message) { skills = message; });
    play.Client->On<Messages::SkillCategoryExperienced>([&](const Messages::SkillCategoryExperienced& message) {
        learned = message;
        known = skills.Categories.Get(Building).Exp;
    });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "robin"});
    play.Client->Send(Messages::Ready{});
    play.Client->Send(Messages::GetSkills{});
    ASSERT_TRUE(play.Until([&] { return skills.Categories.size() > 0; }));
    const int before = skills.Categories.Get(Building).Exp;
    play.Server.Did(play.Session(), "build", "campfire");
    ASSERT_TRUE(play.Until([&] { return learned.has_value(); }));
    EXPECT_EQ(learned->Category, Building);
    EXPECT_GT(learned->Exp, 0);
    EXPECT_EQ(known, before + learned->Exp) << "who hears of it finds it done";
}

TEST(Progress, TakesTheGemsThatItNamed) {
    PlayedConnection play;
    int answers = 0, refusals = 0;
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "robin"});
    play.Client->Send(Messages::Ready{});
    for (int i = 0; i < 4; ++i)  // he has 35, and each takes 10
        play.Client->Send(Messages::RechargeMissionShuffleCount{})
            .On<Messages::MissionInfos>([&](const auto&) { ++answers; })
            .On<Messages::Error>([&](const Messages::Error& error) { refusals += !error.Text.empty(); });
    EXPECT_TRUE(play.Until([&] { return answers == 3 && refusals == 1; }));
}

TEST(Progress, PaysGemsForTheFirstMissionOfTheDay) {
    using Shared::Faction::FactionType;
    PlayedConnection play;
    Messages::MissionInfos missions;
    Messages::Factions factions;
    int gems = 0, completed = 0;
    play.Client->On<Messages::MissionInfos>([&](const Messages::MissionInfos& infos) { missions = infos; });
    play.Client->On<Messages::Factions>([&](const Messages::Factions& message) { factions = message; });
    play.Client->On<Messages::Rewarded>([&](const Messages::Rewarded& rewarded) {
        completed += std::holds_alternative<Messages::MissionCompletedEffect>(rewarded.Effect);
        if (std::holds_alternative<Messages::DailyMissionCompletedEffect>(rewarded.Effect) && rewarded.Reward.Currency)
            gems += rewarded.Reward.Currency->Get(Shared::Economy::Currency::Gem) > 0;
    });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "robin"});
    play.Client->Send(Messages::Ready{});
    const auto begin = [&] {
        play.Client->Send(Messages::RecommendMissions{});
        const auto find = [&] {
            return std::ranges::find(missions.Missions, FactionType::TheFirm, &Messages::Mission::Faction);
        };
        if (!play.Until([&] { return find() != missions.Missions.end(); }))
            return false;
        play.Client->Send(Messages::AcceptMission{.MissionId = find()->Id});
        return play.Until([&] { return find() != missions.Missions.end() && find()->StartedAt; });
    };
    for (int day = 1; day <= 2; ++day) {
        ASSERT_TRUE(begin());
        play.Server.Places["robin"].Position = TestServers::CentreOf({80, 30});  // where there is something to do
        ASSERT_TRUE(
            play.Until([&] { return completed == day && factions.DailyMissionAvailableAt > play.Server.Now(); }));
        EXPECT_EQ(gems, day);
        play.Server.ClockAhead += TestServers::Day;
    }

    play.Server.Places["robin"].Position = TestServers::CentreOf({60, 50});
    ASSERT_TRUE(begin());
    play.Server.ClockAhead += 3600;
    EXPECT_TRUE(play.Until([&] {
        return std::ranges::none_of(missions.Missions,
                                    [](const auto& mission) { return mission.StartedAt.has_value(); });
    })) << "it has a time limit";
    EXPECT_EQ(completed, 2);
}

TEST(Progress, MakesBodiesStronger) {
    TwoPlayers players;
    float most = 0;
    players.First.On<Messages::SurvivalUpdated>([&](const Messages::SurvivalUpdated& news) {
        if (const auto* life = news.Updated.Find("life"); life && *life)
            most = (*life)->RealMax();
    });
    ASSERT_TRUE(players.Enter());
    players.First.Send(Messages::Cheat{"scl toughness"});
    EXPECT_TRUE(players.Until([&] { return most > 0; }));
    EXPECT_FLOAT_EQ(most, 120 + 10 + 15 + 25);
}

TEST(Operators, SwitchFeaturesWhilePlayersAreHere) {
    PlayedConnection play;
    std::optional<Messages::BoolOption> option;
    play.Client->On<Messages::BoolOption>([&](const Messages::BoolOption& changed) { option = changed; });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Cheat{"option party.ui_enabled false"});
    ASSERT_TRUE(play.Until([&] { return option.has_value(); }));
    EXPECT_EQ(option->Key, "party.ui_enabled");
    EXPECT_FALSE(option->Value);
}

TEST(Company, HearsWhatIsSaidOnTheSameIsland) {
    using Shared::Chat::ChannelType;
    TestServers::Society society;
    const auto isHeard = [&](const char* speaker, const char* listener) {
        return society.IsHeard(ChannelType::Region, speaker, listener);
    };
    EXPECT_TRUE(isHeard("mina", "haru"));
    EXPECT_FALSE(isHeard("gaon", "haru")) << "he is on the volcano";
}

// Robin and Danbi at their radios.
struct Radios {
    ManualClock Clock;
    TestServers::ChatServer Server;
    R7Network::Connection Robin{true}, Danbi{true};

    bool Until(const std::function<bool()>& isReached) {
        for (int frame = 0; frame < 3600 && !isReached(); ++frame) {
            Clock.Advance(1.0 / 60);
            Server.Poll();
            Robin.Process();
            Danbi.Process();
        }
        return isReached();
    }
    bool Enter() {
        for (R7Network::Connection* client : {&Robin, &Danbi}) {
            client->ConnectionSucceed.Add([client] { client->StartReceive(); });
            if (!client->ConnectAsync("127.0.0.1", Server.Port()) || !Until([&] { return client->Connected(); }))
                return false;
        }
        Robin.Send(Messages::Tune{.EntityId = "robin"});
        Danbi.Send(Messages::Tune{.EntityId = "danbi"});
        return true;
    }
};

TEST(Company, ShowsNewcomersTheWholePrivateChat) {
    Radios radios;
    std::optional<Messages::Conversation> begun, joined;
    radios.Robin.On<Messages::Conversation>([&](const Messages::Conversation& talk) { begun = talk; });
    radios.Danbi.On<Messages::Conversation>([&](const Messages::Conversation& talk) { joined = talk; });
    ASSERT_TRUE(radios.Enter());
    radios.Robin.Send(Messages::InviteToConversation{.RecipientEntityIds = {"mina"}});
    ASSERT_TRUE(radios.Until([&] { return begun.has_value(); }));
    radios.Robin.Send(Messages::InviteToConversation{begun->Id, {"danbi"}});
    ASSERT_TRUE(radios.Until([&] { return joined.has_value(); }));
    EXPECT_EQ(joined->EntityIds, (std::vector<std::string>{"robin", "mina", "danbi"}));
}

TEST(Company, HearsNothingMoreOfWhomItBlocks) {
    using Shared::Chat::ChannelType;
    Radios radios;
    ASSERT_TRUE(radios.Enter());
    const auto linesOfDanbi = [&] {
        std::optional<std::ptrdiff_t> lines;
        radios.Robin.Send(Messages::GetLatestChatLog{.ChannelType = ChannelType::Region})
            .On<Messages::ChatLogs>([&](const Messages::ChatLogs& log) {
                lines = std::ranges::count(log.Logs, "danbi", &Messages::Message_::EntityId);
            });
        radios.Until([&] { return lines.has_value(); });
        return lines;
    };
    radios.Danbi.Send(Messages::SayInExclusiveChannel{{.Body = Messages::RadioTalk{"hey"}}, ChannelType::Region});
    ASSERT_TRUE(radios.Until([&] { return linesOfDanbi() == 1; }));
    radios.Robin.Send(Messages::Block{"danbi"});
    EXPECT_TRUE(radios.Until([&] { return linesOfDanbi() == 0; }));
}
