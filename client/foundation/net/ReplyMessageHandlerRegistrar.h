#pragma once

#include "net/PacketHandler.h"

namespace R7Network {

// What a send returns: true when the message is on its way, or will be asked when there is a line again. The handlers
// of its reply are hung on it at once, each with the owner that it ends with:
//
//   Connections::Frontend().Send(Messages::BuyProduct{id})
//       .On<Messages::OK>(*this, &MarketSystem::OnBought)
//       .Rest(*this, [this](const Packet&) { ShowFailure(); });
class ReplyMessageHandlerRegistrar {
public:
    static const ReplyMessageHandlerRegistrar Empty;
    static constexpr std::uint32_t FirstUnsent = 0x8000'0000;  // numbers from here on belong to no sent message

    ReplyMessageHandlerRegistrar() = default;
    ReplyMessageHandlerRegistrar(Connection* connection, std::uint32_t seq, bool isOnItsWay = true)
        : _connection(connection), _seq(seq), _isOnItsWay(isOnItsWay) {}

    bool IsEmpty() const { return !_connection; }
    explicit operator bool() const { return _connection && _isOnItsWay; }

    // Replies of type T.
    template <class T, class Call>
    const ReplyMessageHandlerRegistrar& On(Call call) const {
        return On(T::Reflection, MakePacketHandler<T>(std::move(call)));
    }
    template <class T, class Owner, class Call>
    const ReplyMessageHandlerRegistrar& On(Owner& owner, Call call) const {
        return On<T>(Tied(owner, std::move(call)));
    }

    // Every reply, after its own handler. All and Rest take each other's place.
    const ReplyMessageHandlerRegistrar& All(std::function<void(const Packet&)> handler) const;
    template <class Owner, class Call>
    const ReplyMessageHandlerRegistrar& All(Owner& owner, Call call) const {
        return All(Tied(owner, std::move(call)));
    }

    // The replies that have no handler of their own here.
    const ReplyMessageHandlerRegistrar& Rest(std::function<void(const Packet&)> handler) const;
    template <class Owner, class Call>
    const ReplyMessageHandlerRegistrar& Rest(Owner& owner, Call call) const {
        return Rest(Tied(owner, std::move(call)));
    }

private:
    const ReplyMessageHandlerRegistrar& On(const engine::Type& type, PacketHandler handler) const;

    friend class Connection;

    Connection* _connection = nullptr;
    std::uint32_t _seq = 0;
    bool _isOnItsWay = false;
};
}
