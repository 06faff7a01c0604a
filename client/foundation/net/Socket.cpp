/*
 * Runs one TCP connection without blocking its caller. A host name is resolved on a thread of its
 * own; Poll picks up the result, tries the addresses in turn and runs the completions of
 * connecting, receiving and sending. These completions set the flags that the caller asks for and
 * feed received bytes to the FrameReader, from which Next takes whole packets. A failure is final:
 * HasFailed is never cleared.
 */
#include "net/Socket.h"

#include <netinet/tcp.h>

#include <array>
#include <atomic>
#include <set>
#include <stdexcept>
#include <thread>

#include <asio/connect.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>

#include "net/FrameReader.h"

using asio::ip::tcp;

namespace R7Network {

namespace {
constexpr int MostSilence = 20'000;  // milliseconds that what was sent may stay unacknowledged
constexpr int MostConnectTries = 3;  // after the first one: some 15 seconds

// Shared by all sockets. The lookup thread doesn't touch it; TakeAddresses changes it on the
// thread of its caller.
std::set<std::string> unknownHosts;

// The thread may outlive whoever asked.
struct Lookup {
    std::vector<asio::ip::address> Addresses;
    // Set after the last change to Addresses. Whoever sees it true may read them without a lock.
    std::atomic<bool> IsDone = false;

    static std::shared_ptr<Lookup> Start(const std::string& host) {
        auto lookup = std::make_shared<Lookup>();
        std::error_code error;
        // A numeric address needs no thread: it is done at once, and the constructor already
        // starts to connect.
        if (const auto address = asio::ip::make_address(host, error); !error) {
            lookup->Addresses = {address};
            lookup->IsDone = true;
            return lookup;
        }
        // The thread is detached and holds its own share of the result, so a Socket can be
        // destroyed without waiting for it.
        std::thread([lookup, host] {
            asio::io_context context;
            std::error_code unknown;
            // With an error code given, a failed lookup yields no results instead of throwing; the
            // empty list then marks the host as unknown.
            for (const auto& found : tcp::resolver(context).resolve(host, "", unknown))
                lookup->Addresses.push_back(found.endpoint().address());
            lookup->IsDone = true;
        }).detach();
        return lookup;
    }
};
}

// Completions run in Poll only, and those that are still due go with the context.
struct Socket::State {
    std::shared_ptr<Lookup> Host;  // null once the addresses are known
    std::string Name;
    std::vector<asio::ip::address> Addresses;
    std::size_t Next = 0;
    asio::ip::port_type Port = 0;
    // Must stay above Tcp, which is built on it and has to be destroyed before it.
    asio::io_context Context{1};
    tcp::socket Tcp{Context};
    bool IsConnected = false;
    bool HasFailed = false;
    bool IsReceiving = false;
    bool IsSending = false;
    std::array<std::uint8_t, 262'144> Received;
    FrameReader Frames;
    std::vector<std::uint8_t> Sent;

    void TakeAddresses() {
        if (!Host || !Host->IsDone)
            return;
        // Emptying Host makes this happen once, however often Poll calls.
        Addresses = std::exchange(Host, nullptr)->Addresses;
        if (Addresses.empty())
            unknownHosts.insert(Name);
        else
            unknownHosts.erase(Name);
        // Also called with no addresses: Next and the size are then both 0, and the socket fails
        // at once.
        ConnectToNext();
    }

    // Each refusal moves on to the next address. With two addresses, the second refusal finds Next
    // at 2, which equals the size, and sets HasFailed.
    void ConnectToNext() {
        std::error_code error;
        Tcp.close(error);
        if (Next == Addresses.size()) {
            HasFailed = true;
            return;
        }
        const tcp::endpoint endpoint(Addresses[Next++], Port);
        if (Tcp.open(endpoint.protocol(), error); error)
            return ConnectToNext();
        // Set between opening and connecting, because the number of connection tries has to be
        // known before the first one.
        for (const auto& [option, value] :
             {std::pair{TCP_NODELAY, 1}, {TCP_USER_TIMEOUT, MostSilence}, {TCP_SYNCNT, MostConnectTries}})
            setsockopt(Tcp.native_handle(), IPPROTO_TCP, option, &value, sizeof value);
        Tcp.async_connect(endpoint, [this](std::error_code refused) {
            IsConnected = !refused;
            if (refused)
                ConnectToNext();
        });
    }
};

Socket::Socket(const std::string& host, int port) : _state(new State) {
    _state->Name = host;
    _state->Port = static_cast<asio::ip::port_type>(port);
    _state->Host = Lookup::Start(host);
    _state->TakeAddresses();
}

Socket::~Socket() {
    std::error_code ignored;
    _state->Tcp.shutdown(tcp::socket::shutdown_both, ignored);
    _state->Tcp.close(ignored);
}

bool Socket::IsUnknown(const std::string& host) {
    return unknownHosts.contains(host);
}

void Socket::Poll() {
    _state->TakeAddresses();
    // A context that has run out of work stops, and poll would then do nothing until it is
    // restarted.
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
                                    // The end of the stream arrives as an error too. Bytes that
                                    // came before it stay in Frames.
                                    state->HasFailed |= static_cast<bool>(error);
                                    state->Frames.Append(std::span(state->Received).first(size));
                                });
}

std::optional<Packet> Socket::Next() {
    return _state->Frames.Next();
}

void Socket::StartSend(std::vector<std::uint8_t>& buffer, std::size_t size) {
    // The swap keeps the bytes in Sent until the write completes and gives the caller a buffer of
    // equal length. Call it only when IsSending is false, or the caller would get back bytes that
    // are still being written.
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
