#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "net/Packet.h"

namespace R7Network {

// Cuts the bytes that arrive from a socket into packets, however the network has split them.
class FrameReader {
public:
    // Packets that Next has given out end here.
    void Append(std::span<const std::uint8_t> received);

    // The next whole packet. Throws when what comes can't be one.
    std::optional<Packet> Next();

private:
    std::vector<std::uint8_t> _receivedBuffer;
    std::size_t _offset = 0;  // of the first byte that is not yet given out
};
}
