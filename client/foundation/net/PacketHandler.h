#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <type_traits>
#include <utility>

#include "engine/objects/Tied.h"
#include "net/Packet.h"

namespace R7Network {

class Connection;
using engine::Tied;

// A message on its way to its handlers: packed as it was received, or made by the client itself.
struct Delivery {
    Connection& Receiver;
    const PacketHeader& Header;
    std::span<const std::uint8_t> Payload;
    const void* Message = nullptr;  // the message itself, if it is not packed

    void Unpack(const engine::Type& type, void* message) const;
};

using PacketHandler = std::function<void(const Delivery&)>;

template <class T>
using MessageHandler = std::function<void(const T&, const PacketHeader&)>;

template <class Signature>
bool IsMissing(const std::function<Signature>& call) {
    return !call;
}
template <class Call>
bool IsMissing(const Call&) {
    return false;
}

// A handler may take the message with its header, the message alone, or nothing.
template <class T, class Call>
PacketHandler MakePacketHandler(Call call) {
    if (IsMissing(call))
        return {};
    return [call = std::move(call)](const Delivery& delivery) mutable {
        const auto handle = [&](const T& message) {
            if constexpr (std::is_invocable_v<Call&, const T&, const PacketHeader&>)
                call(message, delivery.Header);
            else if constexpr (std::is_invocable_v<Call&, const T&>)
                call(message);
            else
                call();
        };
        if (delivery.Message)
            return handle(*static_cast<const T*>(delivery.Message));
        T message{};
        delivery.Unpack(T::Reflection, &message);
        handle(message);
    };
}
}
