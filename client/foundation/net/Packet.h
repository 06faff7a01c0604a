#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>

namespace engine {
struct Type;
}
class MessagePacking;

namespace R7Network {

struct PacketHeader {
    double Time = 0;             // the sender's clock, in seconds since 1970
    std::uint32_t Seq = 0;       // the sender numbers its messages
    std::uint32_t ReplyOf = 0;   // the number of the message that this one answers, or 0
    std::uint32_t TypeCode = 0;  // 0 opens and closes an answer of several messages
    std::int32_t PayloadSize = 0;
};

// Room to pack, compress and decompress one message at a time.
class PacketBuffers {
public:
    PacketBuffers();
    ~PacketBuffers();

private:
    friend struct Packet;
    struct Arrays;
    std::unique_ptr<Arrays> _arrays;
};

// One message as it travels: a header of 24 bytes, then the packed and compressed body.
struct Packet {
    static constexpr std::size_t HeaderSize = 24;
    // The longest compressed form of the largest body that can be decompressed.
    static constexpr std::int32_t LargestPayload = 1'576'992;

    PacketHeader Header;
    std::span<const std::uint8_t> Payload;  // only for the time in which the packet is handled

    // Whether a reply means that the request was granted.
    static bool IsSuccess(const Packet& packet);

    static std::size_t WritePacketHeader(const PacketHeader& header, std::span<std::uint8_t> buffer);
    static PacketHeader ReadPacketHeader(std::span<const std::uint8_t, HeaderSize> bytes);

    // Writes a message with its header; the header's type and size follow from it. Returns the bytes written: 0 for a
    // message that can't be packed. Throws when `target` is too short.
    static std::size_t SerializeMsg(PacketHeader header, const engine::Type& type, const void* message,
                                    std::span<std::uint8_t> target, PacketBuffers& buffers, MessagePacking& packing);

    // Reads a body into a fresh message. Throws when it is not what the type asks for.
    static void DeserializeMsg(std::span<const std::uint8_t> payload, const engine::Type& type, void* message,
                               PacketBuffers& buffers, const MessagePacking& packing);
};
}
