#include "testservers/GameServer.h"

#include <map>

#include "messages/progression/Quest.h"
#include "messages/social/Emotions.h"
#include "messages/world/Chunk.h"
#include "tests/client/net/PlayedConnection.h"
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
