#include "testservers/ChatServer.h"

#include "messages/social/Chat.h"
#include "messages/social/Conversation.h"
#include "net/ProtocolMessages.h"

using R7Network::PacketHeader;

namespace TestServers {

ChatServer::ChatServer(int port) : MessageServer(port) {
    On<Messages::Tune>([](Session& session, const Messages::Tune&, const PacketHeader& header) {
        session.Send(Messages::Conversations{}, header.Seq);
    });
    On<Messages::Keepalive>([](Session&, const Messages::Keepalive&, const PacketHeader&) {});
}
}
