/*
 * Turns a message into the bytes of a packet and back. Sending packs the message into one array of
 * PacketBuffers, compresses it into a second and copies the result behind the header in the
 * caller's target. Receiving decompresses into a third array and unpacks from there. The next
 * message overwrites these arrays, so a PacketBuffers serves one call at a time.
 */
#include "net/Packet.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <stdexcept>

#include <snappy.h>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/MessagePack.h"
#include "engine/types/TextForm.h"
#include "net/MessagePacking.h"
#include "net/ProtocolMessages.h"

namespace R7Network {

namespace {
constexpr std::size_t LargestSentBody = 262'144;
constexpr std::size_t LargestReceivedBody = 1'351'680;
// For the largest received body this gives 32 + 1,351,680 + 225,280 = 1,576,992, which is
// LargestPayload. Whoever changes one limit has to change the other.
constexpr std::size_t MostCompressed(std::size_t size) {
    return 32 + size + size / 6;
}
static_assert(MostCompressed(LargestReceivedBody) == Packet::LargestPayload);

// Write and Read copy numbers as they lie in memory, so the header is little-endian only because
// the machine is.
static_assert(std::endian::native == std::endian::little);
// Moves the caller's cursor on past the value. memcpy is used because the position need not be
// aligned for T.
template <class T>
void Write(std::uint8_t*& at, T value) {
    std::memcpy(at, &value, sizeof(T));
    at += sizeof(T);
}
template <class T>
T Read(const std::uint8_t*& at) {
    T value;
    std::memcpy(&value, at, sizeof(T));
    at += sizeof(T);
    return value;
}
}

struct PacketBuffers::Arrays {
    std::array<std::uint8_t, LargestSentBody> Packing;
    std::array<char, MostCompressed(LargestSentBody)> Compressing;
    std::array<char, LargestReceivedBody> Decompressing;
};

PacketBuffers::PacketBuffers() : _arrays(new Arrays) {}
PacketBuffers::~PacketBuffers() = default;

bool Packet::IsSuccess(const Packet& packet) {
    // Success is the absence of a listed failure: other type codes, 0 included, count as granted.
    const std::uint32_t failures[] = {Messages::Error::TypeCode, Messages::Abort::TypeCode, Messages::Failed::TypeCode,
                                      Messages::TimedOut::TypeCode};
    return std::ranges::find(failures, packet.Header.TypeCode) == std::end(failures);
}

std::size_t Packet::WritePacketHeader(const PacketHeader& header, std::span<std::uint8_t> buffer) {
    if (buffer.size() < HeaderSize)
        throw std::length_error("a packet's header does not fit the buffer");
    std::uint8_t* at = buffer.data();
    // Seconds travel as whole milliseconds: 1.5 becomes 1500. A negative time is raised to 0
    // first, since its conversion to an unsigned number would be undefined. ReadPacketHeader must
    // keep the same order and widths: 8 + 4 * 4 = 24 bytes.
    Write(at, static_cast<std::uint64_t>(std::max(0.0, header.Time * 1000)));
    Write(at, header.Seq);
    Write(at, header.ReplyOf);
    Write(at, header.TypeCode);
    Write(at, header.PayloadSize);
    return HeaderSize;
}

PacketHeader Packet::ReadPacketHeader(std::span<const std::uint8_t, HeaderSize> bytes) {
    const std::uint8_t* at = bytes.data();
    PacketHeader header;
    header.Time = static_cast<double>(Read<std::uint64_t>(at)) / 1000;
    header.Seq = Read<std::uint32_t>(at);
    header.ReplyOf = Read<std::uint32_t>(at);
    header.TypeCode = Read<std::uint32_t>(at);
    header.PayloadSize = Read<std::int32_t>(at);
    return header;
}

std::size_t Packet::SerializeMsg(PacketHeader header, const engine::Type& type, const void* message,
                                 std::span<std::uint8_t> target, PacketBuffers& buffers, MessagePacking& packing) {
    engine::PackWriter writer(buffers._arrays->Packing);
    // A failure returns before anything is written to the target.
    if (!packing.Pack(type, message, writer, header.TypeCode)) {
        engine::Log::Error(engine::Concat("Not registered message ", engine::TextForm(type, message)));
        return 0;
    }
    const auto* body = reinterpret_cast<const char*>(buffers._arrays->Packing.data());
    char* compressed = buffers._arrays->Compressing.data();
    std::size_t size;
    snappy::RawCompress(body, writer.Size(), compressed, &size);

    if (target.size() < HeaderSize + size)
        throw std::length_error("a message does not fit the send buffer");
    // The size must be set before the next statement, which writes the header while it works out
    // where the body goes.
    header.PayloadSize = static_cast<std::int32_t>(size);
    std::memcpy(target.data() + WritePacketHeader(header, target), compressed, size);
    return HeaderSize + size;
}

void Packet::DeserializeMsg(std::span<const std::uint8_t> payload, const engine::Type& type, void* message,
                            PacketBuffers& buffers, const MessagePacking& packing) {
    const auto* compressed = reinterpret_cast<const char*>(payload.data());
    char* body = buffers._arrays->Decompressing.data();
    std::size_t size;
    // The length stated in the payload is checked first, because RawUncompress isn't told how much
    // room the body has.
    if (!snappy::GetUncompressedLength(compressed, payload.size(), &size) || size > LargestReceivedBody ||
        !snappy::RawUncompress(compressed, payload.size(), body))
        throw engine::PackError(engine::Concat("the body of a ", type.Name, " can't be decompressed"));
    engine::PackReader reader({reinterpret_cast<const std::uint8_t*>(body), size});
    packing.Unpack(type, reader, message);
}
}
