/*
 * Packs reflected values into MessagePack and compares the bytes, written as hex, with those
 * expected; other tests go the opposite way and unpack hex into values. Packed and Unpacked do
 * this for any reflected type. The later tests feed the reader values out of range, additions it
 * doesn't know and bodies that are cut short or claim too much.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/types/MessagePack.h"
#include "engine/types/Reflect.h"
#include "engine/types/TextForm.h"
#include "tests/support/TestApp.h"

namespace {

using namespace engine;

enum class Season { Invalid = -1, Spring, Summer = 2, Winter = 5 };
REFLECTED_ENUM(Season)
REFLECT_ENUM(Season, Invalid, Spring, Summer, Winter)

enum class Rights { None = 0, Enter = 1, Build = 2 };
REFLECTED_ENUM(Rights)
REFLECT_FLAGS(Rights, None, Enter, Build)

struct Crate {
    std::string Content;
    int Weight = 0;
    // The number is the code that goes before the members when the type has to be told, as in a
    // variant.
    REFLECTED_MESSAGE(1231)
};
REFLECT(Crate, Content, Weight)

struct Letter {
    std::optional<std::string> Words;
    REFLECTED_MESSAGE(77)
};
REFLECT(Letter, Words)

struct Delivered {
    std::string Sender;
    Season When = Season::Invalid;
    std::vector<Crate> Crates;
    OrderedMap<Season, float> Rates;
    std::variant<std::monostate, Crate, Letter> Gift;
    std::vector<std::uint8_t> Seal;
    REFLECTED_MESSAGE(4711)
};
REFLECT(Delivered, Sender, When, Crates, Rates, Gift, (Seal, Secret))

std::string Hex(std::span<const std::uint8_t> bytes) {
    std::string text;
    for (const std::uint8_t byte : bytes)
        for (const int digit : {byte >> 4, byte & 15})
            text += "0123456789abcdef"[digit];
    return text;
}

// With the hint a message is packed with its code as the first item. The buffer holds 256 bytes,
// and a larger value would throw PackError.
template <class T>
std::string Packed(const T& value, bool hint = false) {
    std::uint8_t buffer[256];
    PackWriter writer(buffer);
    Pack(writer, TypeOf<T>(), &value, hint);
    return Hex({buffer, writer.Size()});
}

// Takes two hex digits for each byte, and does not check whether bytes are left over at the end.
template <class T>
T Unpacked(const std::string& hex) {
    std::vector<std::uint8_t> bytes;
    for (std::size_t i = 0; i < hex.size(); i += 2)
        bytes.push_back(static_cast<std::uint8_t>(std::stoi(hex.substr(i, 2), nullptr, 16)));
    PackReader reader(bytes);
    T value{};
    Unpack(reader, TypeOf<T>(), &value);
    return value;
}

TEST(Packing, WritesNumbersAndTextsInTheFormsTheServersRead) {
    EXPECT_EQ(Packed(127), "7f");
    // Signed types keep to signed forms: 128 no longer fits into 8 bits with a sign and takes 16,
    // while the unsigned 200 below needs just one byte after its mark.
    EXPECT_EQ(Packed(128), "d10080");
    EXPECT_EQ(Packed(-1), "ff");
    EXPECT_EQ(Packed(-33), "d0df");
    EXPECT_EQ(Packed(40'000), "d200009c40");
    EXPECT_EQ(Packed(std::uint32_t{200}), "ccc8");
    EXPECT_EQ(Packed(std::uint16_t{300}), "cd012c");
    EXPECT_EQ(Packed(1.0), "cb3ff0000000000000");
    EXPECT_EQ(Packed(std::string(31, 'a')).substr(0, 4), "bf61");
    // 31 bytes are the most that the short form holds. From 32 on the length takes two bytes, and
    // the form with a length of one byte is passed over.
    EXPECT_EQ(Packed(std::string(32, 'a')).substr(0, 8), "da002061");
    // A byte that is no UTF-8 goes out as the replacement sign U+FFFD, three bytes long.
    EXPECT_EQ(Packed(std::string("\xff")), "a3efbfbd");
}

TEST(Packing, WritesRecordsAsArraysAndUnionMembersWithTheirCode) {
    const Delivered delivered{.Sender = "Mia",
                              .When = Season::Winter,
                              .Crates = {{"axe", 300}},
                              .Rates = {{Season::Summer, 0.5f}},
                              .Gift = Letter{},
                              .Seal = {0x80}};
    // 96 opens an array of six. 05 is Winter, 92 a crate of two members with d1012c for 300, and
    // 81 a map of one. The gift is 92 4d c0: code 77, then null for the missing words. The seal
    // goes out as raw bytes behind a text mark, so 0x80 isn't replaced.
    const std::string bytes =
        "96a34d69610591"
        "92a3617865d1012c"
        "8102ca3f000000"
        "924dc0"
        "a180";
    EXPECT_EQ(Packed(delivered), bytes);
    EXPECT_TRUE(EqualValues(Delivered::Reflection, &delivered, std::array{Unpacked<Delivered>(bytes)}.data()));
    // 1231 is 0x04cf, and the array grows from two items to three to hold it.
    EXPECT_EQ(Packed(Crate{}, true), "93cd04cfa000");
    EXPECT_EQ(TextForm(delivered),
              "<Delivered Sender=Mia When=Winter Crates=[1] Rates=[1] Gift=<Letter Words=> Seal=***>");
}

TEST(Packing, FitsEnumerationsIntoTheirRange) {
    // 3 has no name but lies between the smallest and largest value, so it stays. 6 is above
    // Winter and fe, which is -2, is below Invalid, so both become Invalid. Flags are masked
    // instead: 127 keeps the bits of 1 and 2.
    EXPECT_EQ(Unpacked<Season>("03"), static_cast<Season>(3));
    EXPECT_EQ(Unpacked<Season>("06"), Season::Invalid);
    EXPECT_EQ(Unpacked<Season>("fe"), Season::Invalid);
    EXPECT_EQ(Unpacked<Rights>("7f"), static_cast<Rights>(3));
}

TEST(Packing, PassesOverWhatANewerServerSendsBesides) {
    LogRecord log;
    // Seven items where six are known. The gift has the unknown code 5 and is skipped whole, its
    // nested list included, or else the seal after it would be read from the wrong place.
    const auto delivered = Unpacked<Delivered>(
        "97a00090"
        "80"
        "9305920102a0"
        "a0"
        "01");
    EXPECT_EQ(delivered.Gift.index(), 0u);
    EXPECT_TRUE(log.Has("Unexpected type code: 5"));
    EXPECT_EQ(delivered.Seal.size(), 0u);
    EXPECT_EQ(Unpacked<Crate>("93a1780901").Weight, 9);
}

TEST(Packing, RefusesBodiesThatLie) {
    // In turn: the weight is cut off, the weight is not announced, a text stands for a number, a
    // truth value stands for a text, a text claims 31 bytes and has one, and a text is no UTF-8.
    for (const char* bytes : {"92a178", "91a178", "92a178a0", "92c301", "92bf78", "92a1ff01"})
        EXPECT_THROW(Unpacked<Crate>(bytes), PackError) << bytes;
    EXPECT_THROW(Unpacked<std::vector<Crate>>("ddffffffff"), PackError);
    // 0x4000 items are announced and as many bytes follow. One byte for each would pass a simple
    // count, so the check has to use the least size of the item's type, before memory is set
    // aside.
    EXPECT_THAT([] { Unpacked<std::vector<Delivered>>("dc4000" + std::string(2 * 0x4000, '0')); },
                testing::ThrowsMessage<PackError>(testing::HasSubstr("announced")))
        << "each takes seven bytes at least, and much memory";
    EXPECT_THROW((Unpacked<OrderedMap<Season, float>>("8209010a01")), PackError) << "two keys become Invalid";
    // The text takes a mark and four letters, five bytes in all, one more than there is room for.
    std::uint8_t small[4];
    PackWriter writer(small);
    const std::string text = "four";
    EXPECT_THROW(Pack(writer, TypeOf<std::string>(), &text), PackError);
}
}
