/*
 * Gathers received bytes in one buffer and gives out packets that point into it. A header or
 * payload that is not complete yet waits for the next Append.
 */
#include "net/FrameReader.h"

#include <stdexcept>

#include "engine/text/Concat.h"

namespace R7Network {

void FrameReader::Append(std::span<const std::uint8_t> received) {
    // Bytes already given out are dropped here and not in Next, where a packet may still be in
    // use.
    _receivedBuffer.erase(_receivedBuffer.begin(), _receivedBuffer.begin() + static_cast<std::ptrdiff_t>(_offset));
    _offset = 0;
    _receivedBuffer.insert(_receivedBuffer.end(), received.begin(), received.end());
}

std::optional<Packet> FrameReader::Next() {
    const auto rest = std::span<const std::uint8_t>(_receivedBuffer).subspan(_offset);
    if (rest.size() < Packet::HeaderSize)
        return {};
    const PacketHeader header = Packet::ReadPacketHeader(rest.first<Packet::HeaderSize>());
    // Tested while still signed: cast first, a size of -1 would become a huge one.
    if (header.PayloadSize < 0 || header.PayloadSize > Packet::LargestPayload)
        throw std::length_error(engine::Concat("a packet announces ", header.PayloadSize, " bytes"));
    const std::size_t size = Packet::HeaderSize + static_cast<std::size_t>(header.PayloadSize);
    if (rest.size() < size)
        return {};
    _offset += size;
    return Packet{header, rest.subspan(Packet::HeaderSize, size - Packet::HeaderSize)};
}
}
