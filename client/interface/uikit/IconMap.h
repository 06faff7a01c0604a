#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/types/Reflected.h"

// The pictures of things that are known by an id or an enumerator, from the resource document "icon_map".
class IconMap {
public:
    static std::string Get(std::string_view id, std::string_view defaultIcon = {});

    template <class Enum>
    requires std::is_enum_v<Enum>
    static std::string Get(Enum value, std::string_view defaultIcon = {}) {
        return Get(ReflectionOf(Enum{}), static_cast<std::int64_t>(value), defaultIcon);
    }

private:
    static std::string Get(const engine::Type& enumeration, std::int64_t value, std::string_view defaultIcon);
};
