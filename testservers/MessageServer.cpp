#include "testservers/MessageServer.h"

#include <array>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"

using asio::ip::tcp;

namespace TestServers {

// No call waits: each takes what the system has at hand.
struct Session::Socket {
    tcp::socket Tcp;
};

struct MessageServer::Listener {
    asio::io_context Context;
    tcp::acceptor Acceptor;

    explicit Listener(int port)
        : Acceptor(Context, {asio::ip::address_v4::loopback(), static_cast<asio::ip::port_type>(port)}) {
        Acceptor.non_blocking(true);
    }
};

MessageServer::MessageServer(int port) : _listener(new Listener(port)) {}
MessageServer::~MessageServer() {
    Sessions.clear();  // their sockets need the listener's context
}

int MessageServer::Port() const {
    return _listener->Acceptor.local_endpoint().port();
}

double MessageServer::Now() const {
    return engine::UtcNow() + ClockAhead;
}

void MessageServer::Poll() {
    std::error_code error;
    for (;;) {
        auto socket = std::make_unique<Session::Socket>(tcp::socket(_listener->Context));
        _listener->Acceptor.accept(socket->Tcp, error);
        if (error)
            break;
        socket->Tcp.non_blocking(true);
        socket->Tcp.set_option(tcp::no_delay(true));
        Sessions.push_back(std::make_shared<Session>(*this, std::move(socket)));
    }
    for (const auto& session : std::vector(Sessions))
        session->Poll();
    std::erase_if(Sessions, [](const auto& session) { return !session->IsOpen(); });
}

void MessageServer::Handle(Session& session, const R7Network::Packet& packet) {
    const auto answer = _answers.find(packet.Header.TypeCode);
    if (answer == _answers.end())
        return engine::Log::Warning(engine::Concat("The server has no answer to type ", packet.Header.TypeCode));
    const engine::Type& type = *answer->second.Type;
    session._packing.RegisterHandler(type);
    const Unpack unpack = [&](void* message) {
        R7Network::Packet::DeserializeMsg(packet.Payload, type, message, session._buffers, session._packing);
    };
    answer->second.Call(session, unpack, packet.Header);
}

Session::Session(MessageServer& server, std::unique_ptr<Socket> socket) : _server(server), _socket(std::move(socket)) {}
Session::~Session() = default;

void Session::Close() {
    _socket.reset();
}

std::vector<std::uint8_t> Session::Frame(const engine::Type& type, const void* message, std::uint32_t replyOf) {
    std::vector<std::uint8_t> frame(400'000);
    const R7Network::PacketHeader header{.Time = _server.Now(), .Seq = ++_lastSeq, .ReplyOf = replyOf};
    frame.resize(R7Network::Packet::SerializeMsg(header, type, message, frame, _buffers, _packing));
    return frame;
}

void Session::SendBracket(std::uint32_t replyOf) {
    std::array<std::uint8_t, R7Network::Packet::HeaderSize> frame;
    R7Network::Packet::WritePacketHeader({.Time = _server.Now(), .Seq = ++_lastSeq, .ReplyOf = replyOf}, frame);
    SendBytes(frame);
}

void Session::SendBytes(std::span<const std::uint8_t> bytes) {
    _outgoing.Put(bytes, _server.Latency());
}

void Session::Poll() {
    try {
        Receive();
        while (const auto packet = _frames.Next())
            _server.Handle(*this, *packet);
    } catch (...) {
        engine::Log::CurrentException("The server drops a client");
        Close();
    }
    Flush();
}

void Session::Receive() {
    std::array<std::uint8_t, 65'536> buffer;
    std::error_code error;
    while (_socket) {
        const std::size_t size = _socket->Tcp.read_some(asio::buffer(buffer), error);
        if (error == asio::error::would_block)
            break;
        if (error)
            Close();
        else
            _incoming.Put(std::span(buffer).first(size), _server.Latency());
    }
    _frames.Append(_incoming.Take(std::numeric_limits<std::size_t>::max()));
}

void Session::Flush() {
    const std::vector<std::uint8_t> due = _outgoing.Take(_server.LargestPiece);
    _unsent.insert(_unsent.end(), due.begin(), due.end());
    if (!_socket || _unsent.empty())
        return;
    std::error_code error;
    const std::size_t size = _socket->Tcp.write_some(asio::buffer(_unsent), error);
    _unsent.erase(_unsent.begin(), _unsent.begin() + static_cast<std::ptrdiff_t>(size));
    if (error && error != asio::error::would_block)
        Close();
}
}
