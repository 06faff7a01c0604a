/*
 * Sends a player the garden of the chunk his client reports and of the chunks next to it, then
 * passes that chunk on through TellChunk. Tiles under a building at home, or whose plant is gone,
 * are marked bare while each garden is made.
 */
#include "testservers/rules/IslandRules.h"

#include "messages/world/Chunk.h"
#include "testservers/Buildings.h"
#include "testservers/GameServer.h"
#include "testservers/Island.h"
#include "testservers/rules/GatheringRules.h"

namespace TestServers {

IslandRules::IslandRules(GameServer& server, const GatheringRules& plants) : _server(server), _plants(plants) {
    server.On<Messages::SetChunk>([this](Session& session, const Messages::SetChunk& message, const auto&) {
        SendChunksAround(session, {message.Chunk.x, message.Chunk.y});
        _server.TellChunk(session, message.Chunk);
    });
}

void IslandRules::SendChunksAround(Session& session, Point2 centre) {
    const Messages::Region here = _server.RegionOf(session.PlayerId);
    const Island& island = _server.IslandOf(here);
    // At takes a tile without an island, so buildings count only at home; the same tile elsewhere
    // is another place.
    const auto isBare = [&, isHome = &island == &_server.Home()](const Point2& tile) {
        return (isHome && _server.Buildings->At(tile)) || _plants.IsGone(here.Id, tile);
    };
    const int last = island.ChunkCount() - 1;
    for (int y = std::max(centre.y - 1, 0); y <= std::min(centre.y + 1, last); ++y)
        for (int x = std::max(centre.x - 1, 0); x <= std::min(centre.x + 1, last); ++x)
            session.Send(Messages::Chunk{._Chunk = {x, y}, .Garden = island.Garden(x, y, isBare)});
}
}
