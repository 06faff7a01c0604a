#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "net/FrameReader.h"
#include "net/MessagePacking.h"
#include "net/Packet.h"

namespace TestServers {

class MessageServer;
class Wire;

// A client that is connected to a server.
class Session {
public:
    Session(MessageServer& server, std::unique_ptr<Wire> wire);
    ~Session();

    template <class T>
    void Send(const T& message, std::uint32_t replyOf = 0) {
        SendBytes(Frame(message, replyOf));
    }
    // Whoever is refused reads why, in his own language.
    void Refuse(std::string_view why, std::uint32_t request);
    // Opens an answer of several messages, and closes it again.
    void SendBracket(std::uint32_t replyOf);
    std::uint32_t BegunAnswer = 0;  // open already: the next bracket of that answer is not sent

    // For whatever a proper server would not send: half a frame, or none at all.
    template <class T>
    std::vector<std::uint8_t> Frame(const T& message, std::uint32_t replyOf = 0) {
        return Frame(T::Reflection, &message, replyOf);
    }
    std::vector<std::uint8_t> Frame(const engine::Type& type, const void* message, std::uint32_t replyOf = 0);
    void SendBytes(std::span<const std::uint8_t> bytes);

    void Close();
    void CloseBehind();  // once everything is sent
    bool IsOpen() const;

    std::string PlayerId;  // who has logged in
    std::string Locale;    // his language

private:
    friend class MessageServer;

    void Poll();

    MessageServer& _server;
    const std::unique_ptr<Wire> _wire;
    R7Network::FrameReader _frames;
    R7Network::PacketBuffers _buffers;
    MessagePacking _packing;
    std::uint32_t _lastSeq = 0;
};
}
