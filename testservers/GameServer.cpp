#include "testservers/GameServer.h"

#include "messages/entities/AppearPlayer.h"
#include "messages/world/Chunk.h"
#include "net/ProtocolMessages.h"
#include "net/Welcome.h"
#include "testservers/Island.h"

using R7Network::PacketHeader;

namespace TestServers {
namespace {
constexpr const char* HomeId = "home";
}

GameServer::GameServer(int port) : MessageServer(port) {
    On<Messages::Auth>([this](Session& session, const Messages::Auth& auth, const PacketHeader& header) {
        session.PlayerId = auth.EntityId;
        Messages::Welcome welcome{.UserId = auth.EntityId, .Name = "Robin"};
        welcome.Region = {.Id = HomeId, .TerrainId = HomeId, .TemplateId = HomeId, .CreatedAt = Now()};
        session.Send(welcome, header.Seq);
    });
    On<Messages::Ready>([this](Session& session, const Messages::Ready&, const PacketHeader& header) {
        session.Send(Messages::OK{}, header.Seq);
        PutIntoWorld(session);
    });
    On<Messages::GetClock>([this](Session& session, const Messages::GetClock& request, const PacketHeader& header) {
        session.Send(Messages::Clock{.ClientTime = request.Time, .ServerTime = Now()}, header.Seq);
    });
    On<Messages::SetChunk>([this](Session& session, const Messages::SetChunk& message, const PacketHeader&) {
        SendChunksAround(session, {message.Chunk.x, message.Chunk.y});
    });
}

GameServer::~GameServer() = default;

void GameServer::PutIntoWorld(Session& session) {
    const WorldPosition place{static_cast<float>(EntryPoint.x) * 200 + 100,
                              static_cast<float>(EntryPoint.y) * 200 + 100};
    Messages::AppearPlayer player{.EntityId = session.PlayerId, .EntityType = 1000, .Name = "Robin", .Level = 1};
    player.Display.EntityId = player.Move.EntityId = player.Survival.EntityId = session.PlayerId;
    player.Move.Movements = {{.MotionName = "Barehand_Stand", .PlaybackRate = 1, .Path = {{place, 135, Now()}}}};
    session.Send(player);
}

void GameServer::SendChunksAround(Session& session, Point2 centre) {
    if (!_island)
        _island = std::make_unique<Island>(HomeId);
    const int last = _island->ChunkCount() - 1;
    for (int y = std::max(centre.y - 1, 0); y <= std::min(centre.y + 1, last); ++y)
        for (int x = std::max(centre.x - 1, 0); x <= std::min(centre.x + 1, last); ++x)
            session.Send(Messages::Chunk{._Chunk = {x, y}, .Garden = _island->Garden(x, y)});
}
}
