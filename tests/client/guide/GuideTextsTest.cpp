/*
 * Checks two small text formats of the guide: quizzes, whose answers depend on the choices made so
 * far, and commands written as a name with parameters in brackets.
 */
#include <gmock/gmock.h>

#include "engine/types/Json.h"
#include "guide/QuizData.h"
#include "guide/scenes/CustomCommand.h"
#include "tests/support/TestApp.h"

namespace {

using Logic::PlayGuide::CustomCommand;
using Logic::PlayGuide::QuizData;

TEST(Quiz, AnswersWhatTheChoicesSoFarAskFor) {
    const engine::JsonDocument json(R"({
        "message": "What now?", "choices": ["a", "b", "c"], "solutions": ["b"],
        "a": "first", "*|b": ["then b"], "a | b": ["a, b", "and more"], "": "nobody"})");
    const QuizData quiz = QuizData::Parse(json.Root());
    const struct {
        std::vector<std::string> Picks;
        int Answer;
        std::size_t Lines;
    } cases[] = {{{"a"}, 0, 1}, {{"a", "b"}, 2, 2}, {{"c", "b"}, 1, 1}, {{"c"}, -1, 0}, {{"a", "c"}, 0, 1}};
    for (const auto& [picks, answer, lines] : cases) {
        // Starts at a value no case expects, so the call has to set it even when nothing fits.
        int index = 7;
        EXPECT_EQ(quiz.GetMessages(picks, index).size(), lines);
        EXPECT_EQ(index, answer) << testing::PrintToString(picks);
    }
    EXPECT_EQ(quiz.Message + quiz.Solutions.front(), "What now?b");
}

TEST(GuideCommand, IsANameWithParameters) {
    const struct {
        std::string Text, Name, Parameters;
    } cases[] = {{"Show", "Show", "none"},
                 {"Show()", "Show", "none"},
                 {"Dog (x:3,y:4)", "Dog", "x=3 y=4 "},
                 {"Dog(x:3 y:4)", "Dog", "x=3 y=4 "},
                 {"Dog(x : 3)", "Dog", ""},
                 {"Play(name:a:b)", "Play", ""},
                 {"()", "()", "none"}};
    for (const auto& [text, name, parameters] : cases) {
        const auto command = CustomCommand::ExtractParameters(text);
        // Tells missing arguments from an empty set: "Show()" has none, while a malformed pair
        // such as "x : 3" is dropped and leaves the set empty.
        std::string found = command.Arguments ? "" : "none";
        if (command.Arguments)
            for (const auto& [key, value] : *command.Arguments)
                found += key + "=" + value + " ";
        EXPECT_EQ(command.Name, name);
        EXPECT_EQ(found, parameters) << text;
    }
    // A repeated key is an error, not an overwrite.
    EXPECT_THROW(CustomCommand::ExtractParameters("Ask(a:1, a:2)"), std::invalid_argument);
}
}
