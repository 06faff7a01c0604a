/*
 * Finds icon names by id in a table that is read at the first call and then kept; a missing or
 * empty entry gives the default icon.
 */
#include "uikit/IconMap.h"

#include "core/Json.h"
#include "text/LocalizeUtil.h"

std::string IconMap::Get(std::string_view id, std::string_view defaultIcon) {
    static const auto icons = Utils::Json::ReadFromFile<engine::OrderedMap<std::string, std::string>>("icon_map");
    const std::string* icon = icons.Find(id);
    return icon && !icon->empty() ? *icon : std::string(defaultIcon);
}

std::string IconMap::Get(const engine::Type& enumeration, std::int64_t value, std::string_view defaultIcon) {
    return Get(LocalizeUtil::GetKey(enumeration, value), defaultIcon);
}
