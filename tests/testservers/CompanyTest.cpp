// What players do together, and what the servers tell them of each other.

#include "messages/buildings/TutorialBoat.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/progression/Mission.h"
#include "messages/progression/Rewarded.h"
#include "messages/progression/Skills.h"
#include "messages/social/Chat.h"
#include "messages/social/ClanMembers.h"
#include "messages/social/Conversation.h"
#include "messages/social/Emotions.h"
#include "messages/social/Mail.h"
#include "messages/social/Party.h"
#include "messages/social/Social.h"
#include "messages/social/Timeline.h"
#include "messages/world/Cheat.h"
#include "messages/world/Options.h"
#include "tests/testservers/TwoPlayers.h"
#include "testservers/Belongings.h"
#include "testservers/ChatServer.h"
#include "testservers/Society.h"
#include "testservers/Tribes.h"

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

TEST(Company, ShowsNewcomersTheWholePrivateChat) {
    ManualClock clock;
    TestServers::ChatServer server;
    R7Network::Connection robin(true), danbi(true);
    std::optional<Messages::Conversation> begun, joined;
    robin.On<Messages::Conversation>([&](const Messages::Conversation& talk) { begun = talk; });
    danbi.On<Messages::Conversation>([&](const Messages::Conversation& talk) { joined = talk; });
    const auto until = [&](const std::function<bool()>& isReached) {
        for (int frame = 0; frame < 3600 && !isReached(); ++frame) {
            clock.Advance(1.0 / 60);
            server.Poll();
            robin.Process();
            danbi.Process();
        }
        return isReached();
    };
    for (R7Network::Connection* client : {&robin, &danbi}) {
        client->ConnectionSucceed.Add([client] { client->StartReceive(); });
        ASSERT_TRUE(client->ConnectAsync("127.0.0.1", server.Port()));
        ASSERT_TRUE(until([&] { return client->Connected(); }));
    }
    robin.Send(Messages::Tune{.EntityId = "robin"});
    danbi.Send(Messages::Tune{.EntityId = "danbi"});
    robin.Send(Messages::InviteToConversation{.RecipientEntityIds = {"mina"}});
    ASSERT_TRUE(until([&] { return begun.has_value(); }));
    robin.Send(Messages::InviteToConversation{begun->Id, {"danbi"}});
    ASSERT_TRUE(until([&] { return joined.has_value(); }));
    EXPECT_EQ(joined->EntityIds, (std::vector<std::string>{"robin", "mina", "danbi"}));
}
