#pragma once

#include <string>
#include <vector>

#include <rapidjson/fwd.h>

namespace Logic::PlayGuide {

// A question of the guide. What is said to an answer depends on all choices that the player has made so far.
class QuizData {
public:
    std::vector<std::string> Choices;
    std::vector<std::string> Solutions;  // the right ones
    std::string Message;                 // the question

    // {"message": ..., "choices": [...], "solutions": [...], "a|b": "the answer to a, then b", "*": [...]}
    static QuizData Parse(const rapidjson::Value& json);

    // The lines of the answer, and its number in the document; none and -1 when nothing fits.
    std::vector<std::string> GetMessages(const std::vector<std::string>& selected, int& index) const;

private:
    struct Event {
        std::vector<std::string> Conditions;  // "*" for any choice
        std::vector<std::string> Messages;
        int Index = 0;
    };
    static bool ComesFirst(const Event& one, const Event& other);

    std::vector<Event> _events;  // those that ask for most come first
};
}
