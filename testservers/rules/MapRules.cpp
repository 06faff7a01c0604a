#include "testservers/rules/MapRules.h"

#include <algorithm>

#include "messages/world/Fog.h"
#include "messages/world/PointOfInterest.h"
#include "messages/world/Points.h"
#include "testservers/GameServer.h"
#include "testservers/Island.h"

using R7Network::PacketHeader;
using POI = Shared::System::PointOfInterest;

namespace TestServers {

MapRules::MapRules(GameServer& server) : _server(server) {
    server.On<Messages::GetDefoggedChunks>(
        [this](Session& session, const Messages::GetDefoggedChunks&, const PacketHeader& header) {
            const Island& island = _server.Home();
            Messages::DefoggedChunks answer;
            for (const auto& [chunkX, chunkY] : _explored[session.PlayerId]) {
                answer.Chunks.push_back({chunkX, chunkY});
                for (int y = -1; y <= Island::ChunkSize; ++y)
                    for (int x = -1; x <= Island::ChunkSize; ++x)
                        answer.Biomes.push_back(
                            island.GroundAt(chunkX * Island::ChunkSize + x, chunkY * Island::ChunkSize + y));
            }
            session.Send(answer, header.Seq);
        });
    // A port near the shore where players arrive, and two holes farther inland, of which they know one.
    server.On<Messages::GetExploredPOIs>(
        [this](Session& session, const Messages::GetExploredPOIs&, const PacketHeader& header) {
            const Point2 entry = _server.EntryPoint;
            session.Send(Messages::ExploredPOIs{{{.Tile = entry + Point2{-9, 4}, .Type = POI::Port},
                                                 {.Tile = entry + Point2{6, 19}, .Type = POI::Warphole}}},
                         header.Seq);
        });
    server.On<Messages::GetPOICount>([](Session& session, const Messages::GetPOICount&, const PacketHeader& header) {
        session.Send(Messages::POICount{.PortCount = 1, .WarpholeCount = 2, .CraterCount = 0}, header.Seq);
    });
}

void MapRules::OnEnter(Session& session) {
    constexpr int KnownAtFirst = 2;
    Explore(session.PlayerId, KnownAtFirst);
    Messages::Points points;
    points.ReturningPoint = {.Region = {.Id = GameServer::HomeId}, .Tile = _server.EntryPoint};
    session.Send(points);
}

void MapRules::OnPoll() {
    for (const auto& player : _server.Players())
        Explore(player->PlayerId, 0);
}

void MapRules::Explore(const std::string& player, int reach) {
    constexpr float ChunkWidth = 200 * Island::ChunkSize;
    const WorldPosition& place = _server.Places[player].Position;
    const int x = static_cast<int>(place.x / ChunkWidth), y = static_cast<int>(place.y / ChunkWidth);
    const int last = _server.Home().ChunkCount() - 1;
    for (int chunkY = std::max(y - reach, 0); chunkY <= std::min(y + reach, last); ++chunkY)
        for (int chunkX = std::max(x - reach, 0); chunkX <= std::min(x + reach, last); ++chunkX)
            _explored[player].emplace(chunkX, chunkY);
}
}
