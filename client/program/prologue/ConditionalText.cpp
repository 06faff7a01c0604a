/*
 * Fills the first pair of braces in a text, either with one of two choices or with a part of
 * today's date. Format is the way in: it fetches the localized text first, then tries the inside
 * of the braces as a choice and falls back to the date. Text without such a pair comes back as it
 * is.
 */
#include "prologue/ConditionalText.h"

#include <ctime>

#include "core/StringExtensions.h"
#include "engine/app/Time.h"
#include "engine/text/Concat.h"
#include "player/PlayerBehavior.h"
#include "text/LocalizeSystem.h"

namespace ConditionalText {

using Utils::Extensions::EqualsIgnoreCase;
using Utils::Extensions::Trim;

namespace {
// Of the device's own calendar.
std::string Today(std::string_view part) {
    const std::time_t now = static_cast<std::time_t>(engine::UtcNow());
    std::tm date{};
    localtime_r(&now, &date);
    const char* format = EqualsIgnoreCase(part, "year")    ? "%Y"
                         : EqualsIgnoreCase(part, "month") ? "%m"
                         : EqualsIgnoreCase(part, "day")   ? "%d"
                                                           : "";
    // Eight characters hold a four-digit year and its end. An unknown part has an empty format,
    // for which strftime returns 0, so the result is an empty string.
    char text[8];
    return std::string(text, std::strftime(text, sizeof text, format, &date));
}
}

// "male ? he : she" gives "male", "he" and "she", each trimmed. The colon is searched for after
// the question mark, so an earlier one does no harm. Without both marks, or with nothing before
// the question mark, there is no value.
std::optional<ConditionalExpr> ExtractConditionalExpress(std::string_view text) {
    const std::size_t question = text.find('?');
    const std::size_t colon = question == std::string_view::npos ? question : text.find(':', question);
    if (question == 0 || colon == std::string_view::npos)
        return {};
    return ConditionalExpr{std::string(Trim(text.substr(0, question))),
                           std::string(Trim(text.substr(question + 1, colon - question - 1))),
                           std::string(Trim(text.substr(colon + 1)))};
}

std::string Format(std::string_view text) {
    if (text.starts_with('#'))
        text = LocalizeSystem::Get(text);
    // Only the first brace of each sort is looked at, and a closing one that comes first leaves
    // the text unchanged.
    const std::size_t open = text.find('{'), close = text.find('}');
    if (open == std::string_view::npos || close == std::string_view::npos || close < open)
        return std::string(text);
    const std::string_view inner = text.substr(open + 1, close - open - 1);
    std::string filled;
    if (const auto choice = ExtractConditionalExpress(inner)) {
        const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
        // "Hi {male?sir:madam}!" becomes "Hi sir!" for a male player and "Hi madam!" otherwise,
        // also when there is no player yet. Another condition leaves the gap empty.
        if (EqualsIgnoreCase(choice->Condition, "male"))
            filled = player && player->IsMale ? choice->ResultIfTrue : choice->ResultIfFalse;
    } else {
        filled = Today(inner);
    }
    return engine::Concat(text.substr(0, open), filled, text.substr(close + 1));
}
}
