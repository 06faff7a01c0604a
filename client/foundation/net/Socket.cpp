#include "net/Socket.h"

#include <array>
#include <stdexcept>

#include <asio/connect.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>

#include "net/FrameReader.h"

using asio::ip::tcp;

namespace R7Network {

// Completions run in Poll only, and those that are still due go with the context.
struct Socket::State {
    asio::io_context Context{1};
    tcp::socket Tcp{Context};
    bool IsConnected = false;
    bool HasFailed = false;
    bool IsReceiving = false;
    bool IsSending = false;
    std::array<std::uint8_t, 262'144> Received;
    FrameReader Frames;
    std::vector<std::uint8_t> Sent;
};

std::vector<std::string> Socket::Resolve(const std::string& host) {
    asio::io_context context;
    std::error_code error;
    std::vector<std::string> addresses;
    for (const auto& found : tcp::resolver(context).resolve(host, "", error))
        addresses.push_back(found.endpoint().address().to_string());
    return addresses;
}

Socket::Socket(const std::string& address, int port) : _state(new State) {
    const tcp::endpoint endpoint(asio::ip::make_address(address), static_cast<asio::ip::port_type>(port));
    _state->Tcp.open(endpoint.protocol());
    _state->Tcp.set_option(tcp::no_delay(true));
    _state->Tcp.async_connect(endpoint, [state = _state.get()](std::error_code error) {
        state->IsConnected = !error;
        state->HasFailed = static_cast<bool>(error);
    });
}

Socket::~Socket() {
    std::error_code ignored;
    _state->Tcp.shutdown(tcp::socket::shutdown_both, ignored);
    _state->Tcp.close(ignored);
}

void Socket::Poll() {
    _state->Context.restart();
    _state->Context.poll();
}

bool Socket::IsConnected() const {
    return _state->IsConnected;
}
bool Socket::HasFailed() const {
    return _state->HasFailed;
}
bool Socket::IsReceiving() const {
    return _state->IsReceiving;
}
bool Socket::IsSending() const {
    return _state->IsSending;
}

void Socket::StartReceive() {
    if (_state->IsReceiving)
        throw std::logic_error("the socket is receiving already");
    _state->IsReceiving = true;
    _state->Tcp.async_read_some(asio::buffer(_state->Received),
                                [state = _state.get()](std::error_code error, std::size_t size) {
                                    state->IsReceiving = false;
                                    state->HasFailed |= static_cast<bool>(error);
                                    state->Frames.Append(std::span(state->Received).first(size));
                                });
}

std::optional<Packet> Socket::Next() {
    return _state->Frames.Next();
}

void Socket::StartSend(std::vector<std::uint8_t>& buffer, std::size_t size) {
    _state->Sent.resize(buffer.size());
    _state->Sent.swap(buffer);
    _state->IsSending = true;
    asio::async_write(_state->Tcp, asio::buffer(_state->Sent, size),
                      [state = _state.get()](std::error_code error, std::size_t) {
                          state->IsSending = false;
                          state->HasFailed |= static_cast<bool>(error);
                      });
}
}
