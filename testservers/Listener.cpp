/*
 * Opens a listening socket on the loopback address and wraps each client it accepts in a Wire.
 */
#include "testservers/Listener.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

#include "testservers/Wire.h"

using asio::ip::tcp;

namespace TestServers {

// No call waits: each takes what the system has at hand.
struct Listener::Sockets {
    // Shared with each Wire, so that the context outlives the listener for as long as a socket
    // needs it. It must stand before Acceptor, which is built from it.
    const std::shared_ptr<asio::io_context> Context = std::make_shared<asio::io_context>();
    tcp::acceptor Acceptor;

    explicit Sockets(int port)
        : Acceptor(*Context, {asio::ip::address_v4::loopback(), static_cast<asio::ip::port_type>(port)}) {
        Acceptor.non_blocking(true);
    }
};

Listener::Listener(int port) : _sockets(new Sockets(port)) {}
Listener::~Listener() = default;

int Listener::Port() const {
    return _sockets->Acceptor.local_endpoint().port();
}

std::unique_ptr<Wire> Listener::Accept() {
    std::error_code error;
    tcp::socket socket(*_sockets->Context);
    _sockets->Acceptor.accept(socket, error);
    // Having no caller is reported as an error too, so null covers both.
    if (error)
        return nullptr;
    socket.non_blocking(true);
    socket.set_option(tcp::no_delay(true));
    return std::make_unique<Wire>(*this, _sockets->Context, std::move(socket));
}
}
