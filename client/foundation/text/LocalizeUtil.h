#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {
struct Type;
}

// Texts that are made of something else than a text.
class LocalizeUtil {
public:
    // "#Shared.Player.Job.Farmer", and the text under that key.
    static std::string GetKey(const engine::Type& enumeration, std::int64_t value);
    static std::string Get(const engine::Type& enumeration, std::int64_t value);

    static std::string FormatLevel(int level);
    static std::string_view GetNameRoleHelpText();
    static std::string_view GetNameRoleDescription();
    static std::string_view ActionTagName(std::string_view tag);  // the tag itself when it has no name

    // What skills, equipment and status effects change, and by how much: "공격력", "+5%", "공격력 5% 증가".
    static std::string GetModifierName(std::string_view modifier);  // the id itself when it has no name
    static std::string GetModifierValueString(std::string_view modifier, float value);
    static std::string GetModifierDescription(std::string_view modifier, float value, bool useSign);  // may be empty
};
