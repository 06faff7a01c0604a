#pragma once

#include <string>
#include <string_view>

#include "core/DictionaryIgnoreCase.h"

class IUriInvokable;

// Opens links into the interface: "ui://Skill?id=archery&level=3".
class UriParser {
public:
    static constexpr std::string_view Prefix = "ui://";

    // `uri` without the prefix. A link that leads nowhere does nothing, except that popups are hidden; then the answer
    // is false.
    static bool OpenUri(IUriInvokable* target, std::string_view uri);

    // What the link opened last says behind its "?"; an argument without a value is empty.
    static std::string GetArgument(std::string_view key, std::string_view defaultValue = {});

private:
    static inline DictionaryIgnoreCase<std::string> Arguments;
};
