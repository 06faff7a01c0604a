// Whatever a server sends may cost a message or the connection, but never memory, time or the process.

#include <map>
#include <vector>

#include "engine/types/MessagePack.h"
#include "engine/types/TextForm.h"
#include "net/AllMessages.h"
#include "net/FrameReader.h"
#include "net/MessagePacking.h"
#include "tests/client/messages/Samples.h"

namespace {

using Bytes = std::span<const std::uint8_t>;

std::vector<std::uint8_t> Packed(const engine::Type& type, const void* message) {
    static std::vector<std::uint8_t> buffer(10'000'000);
    engine::PackWriter writer(buffer);
    engine::Pack(writer, type, message);
    return {buffer.data(), buffer.data() + writer.Size()};
}

// What could be read can be written and read again.
void Read(const MessageClass& message, Bytes body) {
    const auto received = message.Make();
    try {
        engine::PackReader reader(body);
        engine::Unpack(reader, *message.Type, received.get());
    } catch (const std::exception&) {
        return;
    }
    engine::TextForm(*message.Type, received.get());
    const std::vector<std::uint8_t> written = Packed(*message.Type, received.get());
    const auto again = message.Make();
    engine::PackReader reader(written);
    engine::Unpack(reader, *message.Type, again.get());
}

// A proper body in which some bytes were changed: three bytes say where and what. An odd rest cuts the end off.
void ReadDamaged(const MessageClass& message, Bytes changes) {
    static std::map<const engine::Type*, std::vector<std::uint8_t>> bodies;
    std::vector<std::uint8_t>& proper = bodies[message.Type];
    if (proper.empty()) {
        const auto sample = message.Make();
        FillWithSamples(*message.Type, sample.get());
        proper = Packed(*message.Type, sample.get());
    }
    std::vector<std::uint8_t> body = proper;
    for (; changes.size() >= 3; changes = changes.subspan(3))
        body[(changes[0] + std::size_t{256} * changes[1]) % body.size()] = changes[2];
    if (!changes.empty())
        body.resize(changes[0] % body.size());
    Read(message, body);
}

// A stream of packets, in two parts.
void Receive(Bytes stream) {
    static R7Network::PacketBuffers buffers;
    static MessagePacking packing;
    R7Network::FrameReader frames;
    const Bytes parts[] = {stream.first(stream.size() / 2), stream.subspan(stream.size() / 2)};
    try {
        for (const Bytes part : parts) {
            frames.Append(part);
            while (const auto packet = frames.Next()) {
                const MessageClass& message = AllMessages()[packet->Header.TypeCode % AllMessages().size()];
                packing.RegisterHandler(*message.Type);
                const auto received = message.Make();
                R7Network::Packet::DeserializeMsg(packet->Payload, *message.Type, received.get(), buffers, packing);
            }
        }
    } catch (const std::exception&) {
    }
}
}

// The first byte says what the others are, the next two which message.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size < 3)
        return 0;
    const MessageClass& message = AllMessages()[(data[1] + std::size_t{256} * data[2]) % AllMessages().size()];
    const Bytes rest(data + 3, size - 3);
    switch (data[0] % 4) {
        case 0:
            Receive(rest);
            break;
        case 1:
            Read(message, rest);
            break;
        default:
            ReadDamaged(message, rest);
    }
    return 0;
}
