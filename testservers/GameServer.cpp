#include "testservers/GameServer.h"

#include "net/ProtocolMessages.h"
#include "net/Welcome.h"

using R7Network::PacketHeader;

namespace TestServers {

GameServer::GameServer(int port) : MessageServer(port) {
    On<Messages::Auth>([this](Session& session, const Messages::Auth& auth, const PacketHeader& header) {
        Messages::Welcome welcome{.UserId = auth.EntityId, .Name = "Robin"};
        welcome.Region = {.Id = "home", .TerrainId = "home", .TemplateId = "home", .CreatedAt = Now()};
        session.Send(welcome, header.Seq);
    });
    On<Messages::Ready>([](Session& session, const Messages::Ready&, const PacketHeader& header) {
        session.Send(Messages::OK{}, header.Seq);
    });
    On<Messages::GetClock>([this](Session& session, const Messages::GetClock& request, const PacketHeader& header) {
        session.Send(Messages::Clock{.ClientTime = request.Time, .ServerTime = Now()}, header.Seq);
    });
}
}
