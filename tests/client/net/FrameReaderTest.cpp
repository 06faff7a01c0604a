/*
 * Checks that a stream of bytes is cut back into the same packets wherever it was split, and that
 * packet headers have their fixed layout. The reader takes pieces through Append and hands out
 * finished packets through Next, which is called until it has none left, since one piece may
 * complete several.
 */
#include "net/FrameReader.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/math/Random.h"
#include "tests/client/messages/WireBytes.h"

namespace {

using R7Network::Packet;

TEST(FrameReader, CutsPacketsHoweverTheyArrive) {
    // Covers packets without payload, at the start and between others, and the largest one
    // allowed. The 7 at the end shows that the reader is still in step after it.
    const std::vector<std::int32_t> sizes{0, 5, 300'000, 1, 0, Packet::LargestPayload, 7};
    std::vector<std::uint8_t> bytes;
    for (const std::int32_t size : sizes) {
        const std::size_t at = bytes.size();
        bytes.resize(at + Packet::HeaderSize);
        Packet::WritePacketHeader({.Seq = 9, .PayloadSize = size}, std::span(bytes).subspan(at));
        // The payload is filled with the low byte of its size, e0 for 300,000, so bytes of a
        // neighbouring packet are noticed.
        bytes.resize(bytes.size() + static_cast<std::size_t>(size), static_cast<std::uint8_t>(size));
    }
    // The header has 24 bytes, so pieces of at most 11 cut it at least twice.
    for (const int largestPiece : {11, 1000, 5'000'000}) {
        R7Network::FrameReader reader;
        std::vector<std::int32_t> found;
        for (std::span<const std::uint8_t> rest = bytes; !rest.empty();) {
            const auto piece = std::min<std::size_t>(rest.size(), engine::Random::Range(1, largestPiece));
            reader.Append(rest.first(piece));
            rest = rest.subspan(piece);
            while (const auto packet = reader.Next()) {
                found.push_back(packet->Header.PayloadSize);
                EXPECT_EQ(packet->Payload.size(), static_cast<std::size_t>(found.back()));
                EXPECT_TRUE(packet->Payload.empty() ||
                            packet->Payload.back() == static_cast<std::uint8_t>(found.back()));
            }
        }
        EXPECT_EQ(found, sizes) << largestPiece;
    }
}

TEST(Packet, WritesItsHeaderLittleEndian) {
    std::array<std::uint8_t, Packet::HeaderSize> bytes;
    // The time is written as whole milliseconds in eight bytes: 1.5 seconds are 1500, or 05dc.
    // 1231 is 04cf.
    Packet::WritePacketHeader({.Time = 1.5, .Seq = 1, .ReplyOf = 2, .TypeCode = 1231, .PayloadSize = 3}, bytes);
    EXPECT_EQ(ToHex(bytes), Hex("dc05000000000000 01000000 02000000 cf040000 03000000"));
    EXPECT_EQ(Packet::ReadPacketHeader(bytes).Time, 1.5);
}

TEST(Packet, CountsFailedAsAFailure) {
    // Both neighbours of 1023 are failures, so the successful types can't be told by a simple
    // limit.
    for (const auto& [type, isSuccess] :
         {std::pair(1022u, false), {1023u, true}, {1024u, false}, {1231u, true}, {1232u, false}, {3650u, false}})
        EXPECT_EQ(Packet::IsSuccess({.Header = {.TypeCode = type}, .Payload = {}}), isSuccess) << type;
}
}
