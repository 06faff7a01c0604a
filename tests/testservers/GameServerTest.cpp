#include "testservers/GameServer.h"

#include <map>

#include "messages/buildings/Artifact.h"
#include "messages/buildings/TutorialBoat.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/Riding.h"
#include "messages/progression/Quest.h"
#include "messages/social/Emotions.h"
#include "messages/world/Cheat.h"
#include "messages/world/Chunk.h"
#include "messages/world/Session.h"
#include "messages/world/Welcome.h"
#include "net/ProtocolMessages.h"
#include "tests/client/net/PlayedConnection.h"
#include "testservers/Belongings.h"
#include "testservers/Island.h"

TEST(GameServer, SendsTheGardensAroundThePlayer) {
    PlayedConnection play;
    std::map<std::pair<int, int>, std::vector<std::uint8_t>> gardens;
    play.Client->On<Messages::Chunk>([&](const Messages::Chunk& chunk) {
        gardens[{chunk._Chunk.x, chunk._Chunk.y}] = chunk.Garden;
    });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::SetChunk{.Chunk = {7, 4}});
    EXPECT_TRUE(play.Until([&] { return gardens.size() == 6; })) << "the chunks beyond the map are left out";
    EXPECT_EQ((gardens[{6, 4}]), TestServers::Island("home").Garden(6, 4));
}

TEST(GameServer, LetsQuestsGoOnByWhatPlayersDo) {
    PlayedConnection play;
    std::string quest;
    play.Client->On<Messages::NotifyQuestProceed>(
        [&](const Messages::NotifyQuestProceed& message) { quest = message.QuestId; });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::PlayEmoticon{.EmoticonId = "hello"});
    EXPECT_TRUE(play.Until([&] { return !quest.empty(); }));
    EXPECT_EQ(quest, "daily_greet");
}

TEST(GameServer, PutsUpWhatDevelopersAskFor) {
    PlayedConnection play;
    std::optional<Messages::AppearArtifact> fire;
    play.Client->On<Messages::AppearArtifact>([&](const Messages::AppearArtifact& building) { fire = building; });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Cheat{"prop 6001 position:70,30 level:30"});
    ASSERT_TRUE(play.Until([&] { return fire.has_value(); }));
    EXPECT_EQ(fire->Tile, Point2(70, 30));
    EXPECT_EQ(fire->States.Level, 30);
    EXPECT_EQ(fire->States.BuildingState, Shared::Artifact::BuildingState::Completed);
}

TEST(GameServer, BringsNewcomersHomeOverTwoIslands) {
    PlayedConnection play;
    R7Network::Connection& client = *play.Client;
    std::vector<std::string> islands;
    bool isUnderWay = false;
    client.On<Messages::Welcome>([&](const Messages::Welcome& welcome) { islands.push_back(welcome.Region.Id); });
    client.On<Messages::Emigrated>([&](const auto&) { isUnderWay = true; });
    client.On<Messages::DepartTutorialReady>([&](const Messages::DepartTutorialReady& ready) {
        client.Send(Messages::DepartTutorialFor{ready.TargetRegionId, ready.EntryPointOffset});
    });
    const auto enter = [&] {
        isUnderWay = false;
        client.Send(Messages::Auth{.EntityId = "player-1"});
        client.Send(Messages::Ready{});
        play.Until([&, count = islands.size()] { return islands.size() > count; });
    };
    const auto leave = [&] {
        client.Send(Messages::DepartTutorial{});
        return play.Until([&] { return isUnderWay; });
    };
    ASSERT_TRUE(play.Connect());
    enter();
    TestServers::Belongings& things = play.Server.Things();
    const auto give = [&](const char* prototype) {
        const Messages::Item item = things.Make(prototype);
        things.Give(play.Session(), {item});
        return item.Id;
    };
    Messages::PutMaterialsIntoTutorialBoat materials;
    materials.Materials["log"] = {give("branch"), give("branch")};  // a helper brings the third
    materials.Materials["rope"] = {give("string")};
    client.Send(Messages::ParticipateTutorialBoat{});
    client.Send(materials);
    ASSERT_TRUE(leave()) << "the raft sails";
    enter();
    ASSERT_TRUE(leave()) << "the balloon flies";
    enter();
    enter();
    EXPECT_EQ(islands, (std::vector<std::string>{"first_beach", "safe_cove", "home", "home"}));
}

TEST(GameServer, LetsFlightsGoOnWhenPlayersComeBack) {
    using Shared::Display::BoardingOn;
    PlayedConnection play;
    std::vector<BoardingOn> entered;
    play.Client->On<Messages::AppearPlayer>([&](const Messages::AppearPlayer& player) {
        if (player.EntityId == "player-1")
            entered.push_back(player.Display.BoardingOn);
    });
    const auto enter = [&] {
        play.Client->Send(Messages::Auth{.EntityId = "player-1"});
        play.Client->Send(Messages::Ready{});
        return play.Until([&, count = entered.size()] { return entered.size() > count; });
    };
    ASSERT_TRUE(play.Connect());
    ASSERT_TRUE(enter());
    EXPECT_NE(entered.back(), BoardingOn::AirBalloon);
    play.Client->Send(Messages::Cheat{"fly"});
    ASSERT_TRUE(enter());
    EXPECT_EQ(entered.back(), BoardingOn::AirBalloon);

    bool isOver = false;
    play.Client->On<Messages::UnmountAirBalloon>([&](const auto&) { isOver = true; });
    play.Server.ClockAhead += 15 * 60;
    EXPECT_TRUE(play.Until([&] { return isOver; }));
    play.Client->Send(Messages::UnmountAirBalloon{});  // he has landed
    ASSERT_TRUE(enter());
    EXPECT_NE(entered.back(), BoardingOn::AirBalloon);
}
