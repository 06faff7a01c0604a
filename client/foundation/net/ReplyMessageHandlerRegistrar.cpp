/*
 * Passes reply handlers on to the connection, filed under the number of the message that was sent.
 * Each method returns the registrar itself, so that calls can be chained.
 */
#include "net/ReplyMessageHandlerRegistrar.h"

#include "net/Connection.h"

namespace R7Network {

const ReplyMessageHandlerRegistrar ReplyMessageHandlerRegistrar::Empty;

const ReplyMessageHandlerRegistrar& ReplyMessageHandlerRegistrar::On(const engine::Type& type,
                                                                     PacketHandler handler) const {
    // Without a connection or a handler the call does nothing, so a chain may follow a send
    // without a check. _isOnItsWay is not asked here.
    if (_connection && handler)
        _connection->RegisterReplyMessageHandler(_seq, type, std::move(handler));
    return *this;
}

const ReplyMessageHandlerRegistrar& ReplyMessageHandlerRegistrar::All(
    std::function<void(const Packet&)> handler) const {
    if (_connection && handler)
        _connection->RegisterReplyMessageHandler(_seq, std::move(handler), true);
    return *this;
}

const ReplyMessageHandlerRegistrar& ReplyMessageHandlerRegistrar::Rest(
    std::function<void(const Packet&)> handler) const {
    if (_connection && handler)
        _connection->RegisterReplyMessageHandler(_seq, std::move(handler), false);
    return *this;
}
}
