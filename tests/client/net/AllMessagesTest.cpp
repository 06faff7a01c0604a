/*
 * Goes through the list of all message classes and checks that no two share a code and that each
 * survives the way into a frame and back. The messages are made, filled and compared through their
 * type descriptions, so a new class in the list is covered without a test of its own.
 */
#include "net/AllMessages.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/types/TextForm.h"
#include "engine/types/Type.h"
#include "net/MessagePacking.h"
#include "net/Packet.h"
#include "tests/client/messages/Samples.h"

namespace {

using namespace engine;

TEST(AllMessages, HaveCodesOfTheirOwn) {
    std::map<std::uint32_t, std::string_view> names;
    for (const MessageClass& message : AllMessages()) {
        // try_emplace leaves an existing entry alone, so on a clash other still names the first
        // owner of the code.
        const auto [other, isNew] = names.try_emplace(message.Type->Code, message.Type->Name);
        EXPECT_TRUE(isNew) << other->second << " and " << message.Type->Name << " share " << message.Type->Code;
    }
    // With an empty or shortened list the loop alone would pass.
    EXPECT_GT(names.size(), 600u);
}

TEST(AllMessages, CanBeSentAndReceived) {
    MessagePacking packing;
    R7Network::PacketBuffers buffers;
    std::vector<std::uint8_t> frame(100'000);
    for (const MessageClass& message : AllMessages()) {
        packing.RegisterHandler(*message.Type);
        const auto sent = message.Make();
        FillWithSamples(*message.Type, sent.get());
        const std::size_t size =
            R7Network::Packet::SerializeMsg({}, *message.Type, sent.get(), frame, buffers, packing);
        // This has to end the test: with a size below that of the header, the subtraction for the
        // payload would wrap around to a huge number.
        ASSERT_GT(size, R7Network::Packet::HeaderSize) << message.Type->Name;

        const auto received = message.Make();
        const auto payload =
            std::span(frame).subspan(R7Network::Packet::HeaderSize, size - R7Network::Packet::HeaderSize);
        R7Network::Packet::DeserializeMsg(payload, *message.Type, received.get(), buffers, packing);
        EXPECT_TRUE(EqualValues(*message.Type, sent.get(), received.get()))
            << TextForm(*message.Type, sent.get()) << "\n"
            << TextForm(*message.Type, received.get());
    }
}
}
