/*
 * Reads JSON texts into reflected structs and checks the values, or the wording of the error, that
 * come out. Read and ErrorOf carry most cases through Tool, whose fields cover texts, numbers, an
 * enumeration, a map and a list of pairs. Chest and Parcel add nested records and optional values,
 * and the last test also writes a record back.
 */
#include <gtest/gtest.h>

#include "engine/math/VectorTypes.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"

namespace {

using namespace engine;

// The gap before Fir makes its number, 3, differ from its position, so a mix-up of the two would
// show.
enum class Wood { Invalid = -1, Oak, Fir = 3 };
REFLECTED_ENUM(Wood)
REFLECT_ENUM(Wood, Invalid, Oak, Fir)

struct Tool {
    std::string ModelPath;
    int Count = 0;
    float Weight = 0;
    bool IsLocked = false;
    Wood Handle = Wood::Invalid;
    OrderedMap<int, std::string> Slots;
    std::vector<Pair<std::string, int>> Costs;
    REFLECTED
};
// Weight is called "kg" in documents and must be there, which is why texts for Tool carry it even
// when they test something else. The other fields may be missing and keep their defaults.
REFLECT(Tool, ModelPath, Count, (Weight, "kg", Required), IsLocked, Handle, Slots, Costs)

Tool Read(const std::string& text, const JsonOptions& options = {}) {
    Tool tool;
    ReadJson(Tool::Reflection, JsonDocument(text).Root(), &tool, options);
    return tool;
}

// Gives "none" for a text that reads well, so a missing error shows up as a plain mismatch of
// strings.
std::string ErrorOf(const std::string& text) {
    try {
        Read(text);
        return "none";
    } catch (const JsonError& error) {
        return error.what();
    }
}

TEST(Json, ReadsRecordsInAnyOrderAndPassesOverWhatItDoesNotKnow) {
    const Tool tool =
        Read(R"({"kg": 2, "new": {"a": [1, {}]}, "slots": {"7": "axe", "3": 12}, "model_path": "tools/axe",
                               "costs": [["coin", 5]], "handle": 99})");
    EXPECT_EQ(tool.ModelPath, "tools/axe");
    EXPECT_EQ(tool.Weight, 2);
    // Key 7 stands before 3 in the text and must stay first, where a sorted map would begin with
    // 3.
    EXPECT_EQ(tool.Slots.begin()->second, "axe") << "maps keep their order";
    EXPECT_EQ(tool.Slots.At(3), "12");
    EXPECT_EQ(tool.Costs[0].Item2, 5);
    // A number without a name in the enumeration is kept as it is.
    EXPECT_EQ(tool.Handle, static_cast<Wood>(99));
}

struct Chest {
    Tool Held;
    OrderedMap<std::string, int> Counts;
    REFLECTED
};
REFLECT_REQUIRED(Chest, Held, Counts)

TEST(Json, TakesTheLastOfARepeatedMemberWhole) {
    Chest chest;
    ReadJson(
        Chest::Reflection,
        JsonDocument(R"({"held": {"kg": 1, "count": 5}, "counts": {"a": 1}, "held": {"kg": 2}, "counts": {}})").Root(),
        &chest);
    EXPECT_EQ(chest.Held.Weight, 2);
    // The second "held" starts from a fresh Tool: the count of 5 from the first must not shine
    // through.
    EXPECT_EQ(chest.Held.Count, 0);
    EXPECT_TRUE(chest.Counts.empty());
}

TEST(Json, RefusesTextsThatWouldExhaustTheStack) {
    // A parser that calls itself for each bracket would need ten million frames, so the depth has
    // to be limited.
    EXPECT_THROW(JsonDocument(std::string(10'000'000, '[')), JsonError);
}

TEST(Json, ReadsColoursOfDocumentsAndOfServers) {
    // Eight digits end with the alpha: 0x33 is 51, and 51 / 255 is 0.2. Six digits or a bare
    // number mean full alpha, and 255 is 0x0000FF, blue. A digit beyond f counts as 15, so "0g"
    // gives 15.
    const std::pair<const char*, Color> colours[] = {{R"("#FF800033")", {1, 128 / 255.0f, 0, 0.2f}},
                                                     {R"("ff8000")", {1, 128 / 255.0f, 0, 1}},
                                                     {R"("0g0000")", {15 / 255.0f, 0, 0, 1}},
                                                     {"255", {0, 0, 1, 1}},
                                                     {"[1, 0, 0.5]", {1, 0, 0.5f, 1}}};
    for (const auto& [json, expected] : colours) {
        Color colour;
        ReadJson(TypeOf<Color>(), JsonDocument(json).Root(), &colour);
        EXPECT_EQ(colour, expected) << json;
    }
}

TEST(Json, ConvertsNumbersTextsAndTruthValues) {
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    const std::pair<const char*, int> counts[] = {{"2.5", 2},  {"3.5", 4},  {"\" 7 \"", 7},
                                                  {"true", 1}, {"null", 0}, {"-4", -4}};
    for (const auto& [json, count] : counts)
        EXPECT_EQ(Read(std::string(R"({"kg": 0, "count": )") + json + "}").Count, count) << json;
    EXPECT_TRUE(Read(R"({"kg": "1.5", "is_locked": " True "})").IsLocked);
}

TEST(Json, SaysWhatIsWrongAndWhere) {
    // The path before the colon names members and counts list items from 0, so costs.0.1 is the
    // second item of the first pair. 4294967296 is 2 to the power of 32, too large for an int. A
    // repeated key in a map is an error, unlike a repeated member of a record.
    const std::pair<const char*, const char*> documents[] = {
        {R"({"count": 1})", "Required property 'kg' not found in JSON."},
        {R"({"kg": null})", "Required property 'kg' is null."},
        {R"({"kg": 1, "count": "many"})", "count: expected a whole number"},
        {R"({"kg": 1, "count": 4294967296})", "count: a number is out of range"},
        {R"({"kg": 1, "costs": [["a", 1], ["b"]]})", "costs.1: expected a list of 2"},
        {R"({"kg": 1, "costs": [["a", {}]]})", "costs.0.1: expected a whole number"},
        {R"({"kg": 1, "slots": {"1": "a", "1": "b"}})", "slots.1: the key is there already"},
        {"{\"kg\": 1,\n \"count\": }", "line 2, column 11: Invalid value."},
        {R"({"kg": 1)", "line 1, column 9: Missing a comma or '}' after an object member."},
    };
    for (const auto& [json, error] : documents)
        EXPECT_EQ(ErrorOf(json), error) << json;
}

struct Parcel {
    std::optional<int> Weight;
    REFLECTED
};
REFLECT_REQUIRED(Parcel, Weight)

TEST(Json, TakesNullForWhatMayBeEmptyAndWhereDocumentsSaySo) {
    // Starts at 3 so that a null which was merely skipped would be noticed.
    Parcel parcel{.Weight = 3};
    ReadJson(Parcel::Reflection, JsonDocument(R"({"weight": null})").Root(), &parcel);
    EXPECT_FALSE(parcel.Weight);
    // With NullIsGiven a null satisfies a required number and leaves 0; without it the same text
    // is refused.
    EXPECT_EQ(Read(R"({"kg": null})", {.NullIsGiven = true}).Weight, 0);
}

TEST(Json, TakesNamesAsOtherDocumentsWriteThem) {
    // AnyCase also bridges the missing underscore: "modelpath" finds model_path.
    const JsonOptions options{.Keys = JsonOptions::KeyStyle::AnyCase, .HasEnumNames = true};
    const Tool tool = Read(R"({"modelpath": "x", "Kg": 1, "handle": "fir"})", options);
    EXPECT_EQ(tool.ModelPath, "x");
    EXPECT_EQ(tool.Handle, Wood::Fir);
    // Written without these options, so names take their usual form and the enumeration goes out
    // as its number.
    EXPECT_EQ(WriteJson(Tool::Reflection, &tool),
              R"({"model_path":"x","count":0,"kg":1,"is_locked":false,"handle":3,"slots":{},"costs":[]})");
}
}
