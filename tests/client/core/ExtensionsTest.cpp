/*
 * Pins down the edge cases of the helpers for enums, strings, colours, lists, dictionaries, flag
 * grids, line heights and vectors. The tests are independent; those for enums share Memo, which
 * has a negative value and a gap after 2 and is registered for reflection so that its names can be
 * read.
 */
#include "core/BitArray2D.h"
#include "core/ColorExtensions.h"
#include "core/DictionaryIgnoreCase.h"
#include "core/Enums.h"
#include "core/ListExtensions.h"
#include "core/MaxLineHeight.h"
#include "core/StringExtensions.h"
#include "core/TextForms.h"
#include "core/VectorExtensions.h"
#include "engine/types/Reflect.h"

namespace extensions {

enum class Memo { Invalid = -1, Fiction = 0, Tooltip = 1, Survival = 2, Collect = 100, Faction = 101 };
REFLECTED_ENUM(Memo)
REFLECT_ENUM(Memo, Invalid, Fiction, Tooltip, Survival, Collect, Faction)

using namespace Utils::Extensions;
using testing::ElementsAre;
using Utils::Enums;

TEST(Enums_, ListTheirValuesWithNegativeOnesLast) {
    EXPECT_THAT(Enums<Memo>::All(),
                ElementsAre(Memo::Fiction, Memo::Tooltip, Memo::Survival, Memo::Collect, Memo::Faction, Memo::Invalid));
    // Only the listing puts -1 last. Greater and Max compare signed values, so Invalid is neither
    // greater than Survival nor the maximum.
    EXPECT_THAT(Enums<Memo>::Greater(Memo::Survival), ElementsAre(Memo::Collect, Memo::Faction));
    EXPECT_EQ(Enums<Memo>::Max(), Memo::Faction);
}

TEST(Enums_, AreReadFromNamesAndNumbers) {
    // Names joined by commas are combined as bits: Tooltip 1 and SURVIVAL 2 give 3, a value Memo
    // doesn't declare but accepts, as it does for the text "3". A trailing comma or a mere
    // beginning of a name is no value.
    const std::pair<const char*, std::optional<Memo>> cases[] = {
        {" collect ", Memo::Collect}, {"Tooltip, SURVIVAL", Memo(3)}, {"3", Memo(3)},        {"-1", Memo::Invalid},
        {"", std::nullopt},           {"Tooltip,", std::nullopt},     {"Tool", std::nullopt}};
    for (const auto& [text, value] : cases)
        EXPECT_EQ(TryEnum<Memo>(text), value) << text;
    EXPECT_EQ(ToEnum("Tool", Memo::Invalid), Memo::Invalid);
}

TEST(StringExtensions_, ReadWhatPeopleWrite) {
    EXPECT_EQ(ToInt(" 42 "), 42);
    // Text that isn't a whole int gives 0 instead of throwing; 2147483648 is one more than an int
    // can hold.
    for (const char* text : {"4.2", "2147483648", "", "--1", "x"})
        EXPECT_EQ(ToInt(text), 0) << text;
    EXPECT_EQ(ToFloat("-1,234.5"), -1234.5f);
    EXPECT_EQ(ToFloat("inf"), 0);
    // Empty pieces are dropped before trimming: the blank between the first two commas stays as
    // "", while the nothing between ",," disappears.
    EXPECT_THAT(SplitAndTrim("a, ,b,,c ", ','), ElementsAre("a", "", "b", "c"));
    EXPECT_TRUE(ContainsIgnoreCase("Ride_Horse", "horse"));
    EXPECT_EQ(ToCamelCase("temperate_forest"), "TemperateForest");
    EXPECT_EQ(ToSnakeCase("FatigueCategory"), "fatigue_category");
}

TEST(ColorExtensions_, ReadAndWriteHexadecimalDigits) {
    EXPECT_EQ(ToColor("FF000080"), engine::Color::FromBytes(255, 0, 0, 128));
    EXPECT_EQ(ToColor("00ff00"), engine::Color::FromBytes(0, 255, 0));
    EXPECT_EQ(ToColor("#FF0000"), engine::Color());
    // Digits that can't be read count as 255 for their channel, whereas a text with a leading # is
    // refused as a whole and gives the default colour.
    EXPECT_EQ(ToColor("GG0000"), engine::Color::FromBytes(255, 0, 0));
    // 0.5 * 255 is 127.5 and is rounded to 128, hexadecimal 80. The alpha of 0 isn't written.
    EXPECT_EQ(ToHex({0, 0.5f, 1, 0}), "0080FF");
}

TEST(ListExtensions_, DrawEveryElementBeforeAnyComesAgain) {
    const std::vector<int> colours{1, 2, 3};
    // Six from three colours means two passes, both holding 1, 2 and 3 once in some order. Asking
    // for 0 still yields one element.
    const std::vector<int> taken = ShuffleTake(colours, 6);
    for (const auto& pass : Split(taken, 3))
        EXPECT_THAT(pass, testing::UnorderedElementsAreArray(colours));
    EXPECT_EQ(ShuffleTake(colours, 0).size(), 1u);
    EXPECT_THAT(Split(std::vector<int>(7), 3).back(), testing::SizeIs(1));
}

TEST(DictionaryIgnoreCase_, FindsKeysInAnyLetterCaseAndAsPartsOfLongerOnes) {
    DictionaryIgnoreCase<int> motions{{"Sword", 1}, {"iron_sword", 2}, {"", 3}};
    for (int i = 0; i < 20; ++i)  // past the size from which keys are hashed
        motions[std::string(static_cast<std::size_t>(i + 1), 'x')] = i;
    EXPECT_EQ(motions.Get("SWORD"), 1);
    EXPECT_EQ(motions.Get("axe", -1), -1);
    EXPECT_EQ(*TryGetValueWithSubStringKey(motions, "Iron_Sword"), 2) << "the whole key goes first";
    // "Sword" and "iron_sword" are both parts of this key, and "Sword" wins because it was entered
    // earlier. The empty key never counts as a part, or "bow" would find 3.
    EXPECT_EQ(*TryGetValueWithSubStringKey(motions, "iron_sword_01"), 1) << "else the first in order";
    EXPECT_EQ(TryGetValueWithSubStringKey(motions, "bow"), nullptr);
}

TEST(Collections, HaveAFormForLogs) {
    EXPECT_EQ(AsString(std::vector{1, 2, 3}), "{ 1, 2, 3 }");
    EXPECT_EQ(AsString(std::vector<int>()), "{  }");
    EXPECT_EQ(AsString(std::map<std::string, std::vector<int>>{{"k", {1, 2}}}), "{\n\t{ k, { 1, 2 } },\n}");
    EXPECT_EQ(AsString(std::vector{true, false, true}), "101");
}

TEST(BitArray2D_, CopyAsManyFlagsAsBothHave) {
    BitArray2D wide(4, 3), small(2, 2);
    wide.Set(3, 0, true);
    // Flags are copied by their running index, not by row and column: (3, 0) is index 3 in a width
    // of 4, and index 3 in a width of 2 is (1, 1).
    wide.CopyTo(small);
    EXPECT_TRUE(small.Get(1, 1)) << "rows are of another width";
    EXPECT_FALSE(small.Get(0, 0));
}

TEST(MaxLineHeight_, FallBackToTheLastHeightInAnEmptyLine) {
    MaxLineHeight height(12);
    EXPECT_EQ(100 - height, 88);
    height.Set(20);
    height.Set(15);
    EXPECT_EQ(height.Get(), 20);
    // Forgets the maximum of 20 but keeps the height set last, 15, for a line in which nothing is
    // set.
    height.Reset();
    EXPECT_EQ(height.Get(), 15);
}

TEST(VectorExtensions_, FindTheFootOfThePerpendicular) {
    using engine::Vec3;
    EXPECT_EQ(NearestPointOnAxis({0, 5, 0}, {3, 4, 0}), Vec3(0, 4, 0));
    // An axis without length gives the origin instead of a division by zero.
    EXPECT_EQ(NearestPointOnAxis({0, 0, 0}, {3, 4, 0}), Vec3(0));
    // The last argument is a point on the line: the offset (2, 3, 0) projected on the y axis is
    // (0, 3, 0), and adding (1, 1, 0) gives (1, 4, 0).
    EXPECT_EQ(NearestPointOnLine({0, 2, 0}, {3, 4, 0}, {1, 1, 0}), Vec3(1, 4, 0));
}
}
