/*
 * Masks words with one regular expression joined from the lines of a resource; once built, it is
 * kept for later calls.
 */
#include "social/speech/BadWords.h"

#include <optional>
#include <regex>
#include <sstream>

#include "engine/assets/Assets.h"

namespace {
std::optional<std::regex> ReadFilter() {
    const auto words = engine::Assets::Load<std::string>("filter_words");
    if (!words)
        return std::nullopt;
    std::string any;
    std::istringstream lines(*words);
    // The lines "a", "" and "b" give "a|b"; an empty alternative would match between letters and
    // scatter asterisks.
    for (std::string line; std::getline(lines, line);)
        if (!line.empty())
            any += (any.empty() ? "" : "|") + line;
    return any.empty() ? std::nullopt : std::optional<std::regex>(any);
}
}

std::string FilterBadWords(const std::string& input) {
    static std::optional<std::regex> filter;
    if (!filter)
        filter = ReadFilter();
    return filter ? std::regex_replace(input, *filter, "*") : input;
}
