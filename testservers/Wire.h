#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include <asio/ip/tcp.hpp>

#include "testservers/Line.h"

namespace TestServers {

class Listener;

// The connection to one client, in bytes. No call waits.
class Wire {
public:
    Wire(const Listener& listener, std::shared_ptr<asio::io_context> context, asio::ip::tcp::socket socket);

    std::vector<std::uint8_t> Receive();  // what has arrived since
    void Send(std::span<const std::uint8_t> bytes, double delay = 0);
    void Flush();  // passes on what is due by now

    void Close();
    void CloseBehind();  // once everything is sent
    bool IsOpen() const { return _socket.is_open(); }

private:
    const Listener& _listener;
    const std::shared_ptr<asio::io_context> _context;  // outlives the socket
    asio::ip::tcp::socket _socket;
    Line _incoming;
    Line _outgoing;
    std::vector<std::uint8_t> _unsent;
    bool _closesBehind = false;
};
}
