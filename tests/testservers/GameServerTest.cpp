#include "testservers/GameServer.h"

#include <map>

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
