/*
 * Splits a link into path and arguments, keeps the arguments in a static table and hands the parts
 * of the path to the target. The table is filled before the target is called, so that a screen can
 * read it while it opens.
 */
#include "ui/UriParser.h"

#include <algorithm>

#include "ui/TooltipBase.h"
#include "ui/UriMethods.h"

namespace {
// The text up to the separator; `rest` keeps what follows it.
std::string_view Take(std::string_view& rest, char separator) {
    const std::string_view taken = rest.substr(0, rest.find(separator));
    rest.remove_prefix(std::min(taken.size() + 1, rest.size()));
    return taken;
}
}

bool UriParser::OpenUri(IUriInvokable* target, std::string_view uri) {
    if (!target || uri.empty())
        return false;
    TooltipBase::CloseAll();
    Arguments.Clear();

    uri.remove_prefix(std::min(uri.find_first_not_of('?'), uri.size()));
    const std::string path(Take(uri, '?'));  // whoever follows the link may let go of its text
    while (!uri.empty())
        if (std::string_view value = Take(uri, '&'); !value.empty()) {
            const std::string_view key = Take(value, '=');
            // Only the first "=" divides, so "id=a=b" stores "a=b" under "id"; a repeated key
            // keeps its last value.
            Arguments[TextIgnoreCase(key)] = value;
        }
    const UriTokens tokens = UriMethods::Split(path);
    return target->InvokeUri(tokens, 0) == std::ssize(tokens);
}

std::string UriParser::GetArgument(std::string_view key, std::string_view defaultValue) {
    const std::string* found = Arguments.Find(key);
    return found ? *found : std::string(defaultValue);
}
