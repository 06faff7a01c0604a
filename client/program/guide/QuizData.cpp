/*
 * Reads a quiz from JSON and finds the reply to the answers a player picked. Keys other than
 * message, choices and solutions are patterns of picks, parted by '|', with the messages that
 * reply to them. Parse sorts the patterns from most to least specific, and GetMessages relies on
 * that order when it takes the first that fits.
 */
#include "guide/QuizData.h"

#include <algorithm>
#include <span>

#include <rapidjson/document.h>

#include "core/StringExtensions.h"

namespace Logic::PlayGuide {
namespace {
constexpr std::string_view Any = "*";

// The view points into the document, so text that is to be kept must be copied.
std::string_view TextOf(const rapidjson::Value& json) {
    return json.IsString() ? std::string_view(json.GetString(), json.GetStringLength()) : std::string_view();
}

std::vector<std::string> TextsOf(const rapidjson::Value& json) {
    std::vector<std::string> texts;
    if (json.IsArray())
        for (const rapidjson::Value& text : json.GetArray())
            texts.emplace_back(TextOf(text));
    return texts;
}
}

QuizData QuizData::Parse(const rapidjson::Value& json) {
    QuizData quiz;
    // The value has to be an object; PlayGuideSystem checks that before it calls.
    for (const auto& [key, value] : json.GetObject()) {
        const std::string_view name = TextOf(key);
        if (name == "message") {
            quiz.Message = TextOf(value);
        } else if (name == "choices") {
            quiz.Choices = TextsOf(value);
        } else if (name == "solutions") {
            quiz.Solutions = TextsOf(value);
        } else {
            Event event;
            for (const std::string_view condition : Utils::Extensions::SplitAndTrim(name, '|'))
                if (!condition.empty())
                    event.Conditions.emplace_back(condition);
            // A key like "|" or a value of another type is skipped and uses up no index.
            if (event.Conditions.empty() || !(value.IsString() || value.IsArray()))
                continue;
            event.Messages = value.IsString() ? std::vector{std::string(TextOf(value))} : TextsOf(value);
            // The place before sorting, which GetMessages reports.
            event.Index = static_cast<int>(quiz._events.size());
            quiz._events.push_back(std::move(event));
        }
    }
    std::ranges::stable_sort(quiz._events, ComesFirst);
    return quiz;
}

bool QuizData::ComesFirst(const Event& one, const Event& other) {
    if (one.Conditions.size() != other.Conditions.size())
        return one.Conditions.size() > other.Conditions.size();
    // Later picks weigh more: "a|b" comes before "*|b", then "a|*", then "*|*".
    for (std::size_t i = one.Conditions.size(); i-- > 0;) {
        const bool isAny = one.Conditions[i] == Any, isOtherAny = other.Conditions[i] == Any;
        if (isAny != isOtherAny)
            return isOtherAny;
    }
    return false;
}

std::vector<std::string> QuizData::GetMessages(const std::vector<std::string>& selected, int& index) const {
    const auto fits = [&](const Event& event) {
        // A pattern may be shorter than the picks: "a" fits a, c. For these picks "*|*" still wins
        // over "a", being longer.
        return event.Conditions.size() <= selected.size() && !event.Messages.empty() &&
               std::ranges::equal(
                   event.Conditions, std::span(selected).first(event.Conditions.size()),
                   [](const auto& condition, const auto& pick) { return condition == Any || condition == pick; });
    };
    const auto found = std::ranges::find_if(_events, fits);
    index = found == _events.end() ? -1 : found->Index;
    return found == _events.end() ? std::vector<std::string>() : found->Messages;
}
}
