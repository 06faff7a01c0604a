/*
 * Checks the lenient JSON reader from both sides: loose texts must give the same tree as their
 * strict form, and broken ones must throw a JsonError that names the fault and its place.
 */
#include "accountkit/JSONTokener.h"

#include <string>

#include <gmock/gmock.h>

using engine::JsonDocument;

TEST(JSONTokener, ReadsJsonThatIsWrittenFreely) {
    // Each loose text stands beside its strict meaning. 010 is octal and gives 8, while 08 can't
    // be octal and becomes 8.0. Gaps between commas turn into null, the last of two equal names
    // wins, and half a surrogate pair becomes the replacement character. A text that opens with an
    // array gives an empty object.
    constexpr std::pair<const char*, const char*> texts[] = {
        {R"({"requestTag": 5, "result": {"qpsn": "1 \"a\" \uC12C"}})",
         R"({"requestTag": 5, "result": {"qpsn": "1 \"a\" 섬"}})"},
        {"{'a' = 1; b => [1, 0x1F, 010, 08, 1e3, abc, null, TRUE]}",
         R"({"a": 1, "b": [1, 31, 8, 8.0, 1000.0, "abc", null, true]})"},
        {"{'a':1,'a':2,'b':3}", R"({"a": 2, "b": 3})"},
        {"/* x */ {list: [1,,2], end: [1,], gaps: [,], none: []} and more",
         R"({"list": [1, null, 2], "end": [1, null], "gaps": [null, null], "none": []})"},
        {"# first\r\n{big: 5000000000, far: 'http://x/#y', face: '\\ud83d\\ude00', half: '\\ud83d'}",
         R"({"big": 5000000000, "far": "http://x/#y", "face": "😀", "half": "�"})"},
        {"[1]", "{}"},
    };
    for (const auto& [written, meant] : texts)
        EXPECT_TRUE(JSONTokener::ReadObject(written).Root() == JsonDocument(meant).Root()) << written;
}

TEST(JSONTokener, TellsWhereABrokenTextBreaksWithoutRepeatingIt) {
    // The messages are compared whole, so none of the text itself may slip in. The last row nests
    // 5000 arrays and is stopped after 1001 characters, which keeps the depth of nesting bounded.
    const std::pair<std::string, const char*> texts[] = {
        {"", "End of input at character 0"},
        {"{", "End of input at character 1"},
        {"{\"a", "Unterminated string at character 3"},
        {"/* x", "Unterminated comment at character 2"},
        {"{5: 1}", "Names must be strings at character 2"},
        {"{a 1}", "Expected ':' after a name at character 4"},
        {"{a: 1 b}", "Unterminated object at character 7"},
        {"{a: [1", "Unterminated array at character 6"},
        {"{a: '\\u12'}", "Invalid escape sequence at character 7"},
        {std::string(5000, '['), "Unterminated array at character 1001"},
    };
    for (const auto& [text, fault] : texts)
        EXPECT_THAT([&] { JSONTokener::ReadObject(text); },
                    testing::ThrowsMessage<engine::JsonError>(testing::StrEq(fault)))
            << text.substr(0, 20);
}
