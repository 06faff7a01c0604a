/*
 * Pins down the bytes of the basic types that messages are built from. Packing is compared with
 * exact hex, while reading is tried with more forms than packing writes: whole numbers or floats,
 * extra elements, and texts that still have to be translated. Malformed input has to end in a
 * PackError, also where it claims huge sizes or nests very deeply.
 */
#include "net/WireTypes.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "tests/client/messages/WireBytes.h"

namespace {

using Shared::Economy::Currency;

const GaugePtr Course = std::make_shared<Gauge>(100.0f, 0.0f, Gauge::Nodes{{1000, 50}, {1100, 100}});
// What Course packs to, kept as text so that the tests can also put it where another gauge has its
// maximum.
const std::string CourseBytes =
    "93ca42c80000ca0000000092"
    "92cb408f400000000000ca42480000"
    "92cb4091300000000000ca42c80000";

TEST(WireTypes, TravelInTheFormsTheServersRead) {
    EXPECT_EQ(PackedHex(Point2{300, 5}), "92cd012c05");
    // A ChunkPoint keeps just the low byte of a coordinate: 300 - 256 = 44, which is 0x2c.
    EXPECT_EQ(PackedHex(ChunkPoint{300, 5}), "922c05");
    // Positions travel as whole numbers, -1.5 as -2 and 2.5 as 2, with a negative one written as
    // its unsigned 32-bit pattern.
    EXPECT_EQ(PackedHex(WorldPosition{-1.5f, 2.5f}), "92cefffffffe02");
    // What is not a number becomes 0, and what is too large becomes the largest 32-bit value.
    EXPECT_EQ(PackedHex(WorldPosition{NAN, 1e20f}), "9200ceffffffff");
    EXPECT_EQ(PackedHex(Money(200, Currency::Invalid)), "92d100c8ff");
    // Eight flags share a byte, the first in the highest bit, so a lone leading true gives 0x80.
    EXPECT_EQ(PackedHex(std::vector<bool>{true, false, false, false, false, false, false, false}), "a180");
    // A missing gauge goes out as an empty one; only the optional kind may be nil.
    EXPECT_EQ(PackedHex(GaugePtr()), "93000090");
    EXPECT_EQ(PackedHex(OptionalGaugePtr()), "c0");
    EXPECT_EQ(PackedHex(Course), CourseBytes);
    EXPECT_EQ(PackedHex(GaugePtr(std::make_shared<Gauge>(Course, 1.0f, Gauge::Nodes{}))),
              "93" + CourseBytes + "ca3f80000090");
    EXPECT_EQ(PackedHex(ServerText()) + PackedHex(OptionalServerText()) + PackedHex(ServerText("axe")), "a0c0a3617865");
    // Flags travel in whole bytes, so a single one cannot be packed.
    EXPECT_THROW(PackedHex(std::vector<bool>{true}), engine::PackError);
}

TEST(WireTypes, AreReadInEveryFormThatServersSend) {
    EXPECT_EQ(UnpackedHex<WorldPosition>("92 07 ca40200000"), (WorldPosition{7, 2.5f}));
    EXPECT_EQ(static_cast<int>(UnpackedHex<Money>("92 05 63").Currency), 99) << "servers may know more currencies";
    EXPECT_EQ(UnpackedHex<Point2>("93 05 06 9101"), (Point2{5, 6})) << "and send more elements";
    EXPECT_THAT(UnpackedHex<std::vector<bool>>("a2 8001"),
                testing::ElementsAre(1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1));

    // Reading gives a gauge without nodes here, not a null pointer.
    EXPECT_EQ(UnpackedHex<GaugePtr>("93000090")->Determination.size(), 0u);
    EXPECT_EQ(UnpackedHex<OptionalGaugePtr>("c0"), nullptr);
    const GaugePtr nested = UnpackedHex<GaugePtr>("93" + CourseBytes + "0391920105");
    EXPECT_THAT(nested->MaxGauge->Determination, testing::ElementsAre(GaugeNode{1000, 50}, GaugeNode{1100, 100}));
    EXPECT_EQ(nested->_min, 3);
    // Time 0 lies before the only node, at 1, and gets that node's value.
    EXPECT_EQ(nested->Get(0), 5);
}

TEST(WireTypes, TranslateTheTextsOfServers) {
    // A list given as an argument is joined with commas, an argument may itself be a text to
    // translate, and one that is missing leaves nothing in its place, hence the leading space of
    // the last case.
    const std::pair<const char*, const char*> cases[] = {
        {"a3617865", "axe"},
        {"c0", ""},
        {"81 a3617865 c0", "axe"},
        {"81 a5 6304617865 c0", "axe"},                                              // after a context
        {"81 aa 7b6e7d206f66207b6d7d 82 a16e 03 a16d 81 a3617865 c0", "3 of axe"},   // arguments in a map
        {"83 aa 7b6e7d206f66207b6d7d 02 a16e 920103 a16d a3617865", "1, 3 of axe"},  // arguments beside the id
        {"83 aa 7b6e7d206f66207b6d7d 02 a16d c3 c0 01", " of True"},                 // and one more translation
    };
    for (const auto& [bytes, text] : cases)
        EXPECT_EQ(UnpackedHex<OptionalServerText>(bytes), text) << bytes;
}

TEST(WireTypes, RefuseWhatLies) {
    const char* texts[] = {"01", "80", "81 a161 ce7fffffff", "81 a161 dfffffffff", "91 a161"};
    for (const char* bytes : texts)
        EXPECT_THROW(UnpackedHex<ServerText>(bytes), engine::PackError) << bytes;
    // A plain GaugePtr accepts neither nil nor a missing element, and a node needs both its
    // numbers.
    const char* gauges[] = {"c0", "920000", "930000ddffffffff", "930000919101"};
    for (const char* bytes : gauges)
        EXPECT_THROW(UnpackedHex<GaugePtr>(bytes), engine::PackError) << bytes;

    // Both strings open a thousand values inside one another and then stop. The reader has to give
    // up with an error before the nesting exhausts the stack.
    std::string deepGauge, deepText;
    for (int i = 0; i < 1000; ++i) {
        deepGauge += "93";
        deepText += "81a16181a161";
    }
    EXPECT_THROW(UnpackedHex<GaugePtr>(deepGauge), engine::PackError);
    EXPECT_THROW(UnpackedHex<ServerText>(deepText), engine::PackError);
}
}
