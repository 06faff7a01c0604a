#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "net/Packet.h"

namespace R7Network {

// One TCP connection that carries packets, from the first try to reach an address until its end. The system sends and
// receives on its own, but nothing here changes except in Poll: a socket that is gone can disturb nobody.
class Socket {
public:
    // Tries the addresses of the host one after another. Its name is looked up meanwhile: that can take seconds.
    Socket(const std::string& host, int port);
    ~Socket();

    static bool IsUnknown(const std::string& host);  // it had no address when it was looked up last

    void Poll();
    bool IsConnected() const;
    bool HasFailed() const;  // unknown, refused, broken, silent for too long or ended by the other side

    // Takes in what comes next, once. Throws while it is still waiting for that.
    void StartReceive();
    bool IsReceiving() const;

    // The next whole packet among what was received; it ends with the next Poll. Throws when it can't be a packet.
    std::optional<Packet> Next();

    // Sends the first `size` bytes. Takes the buffer and leaves another of the same length in its place.
    void StartSend(std::vector<std::uint8_t>& buffer, std::size_t size);
    bool IsSending() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};
}
