/*
 * Loads palettes by name on first use and keeps them for the life of the program, so callers may
 * hold on to the returned reference.
 */
#include "prologue/ColorTable.h"

#include <map>
#include <string>

#include "core/ListExtensions.h"
#include "engine/assets/Assets.h"
#include "engine/text/Concat.h"

const std::vector<engine::Color>& ColorTableLoader::GetAll(std::string_view tableName) {
    static std::map<std::string, std::vector<engine::Color>, std::less<>> tables;
    const auto known = tables.find(tableName);
    if (known != tables.end())
        return known->second;
    // Adding further tables to a std::map does not move this entry.
    std::vector<engine::Color>& colors = tables[std::string(tableName)];
    const auto bytes = engine::Assets::Load<std::string>(engine::Concat("ColorTable/", tableName));
    const auto part = [&](std::size_t at) { return static_cast<std::uint8_t>((*bytes)[at]); };
    // A missing resource skips the loop, and one or two bytes left over at the end are dropped: 7
    // bytes give two colours.
    for (std::size_t i = 0; bytes && i + 2 < bytes->size(); i += 3)
        colors.push_back(engine::Color::FromBytes(part(i), part(i + 1), part(i + 2)));
    // Keeps the list from being empty, so GetRandom has something to pick.
    if (colors.empty())
        colors.push_back({1, 0, 1});
    return colors;
}

engine::Color ColorTableLoader::GetRandom(std::string_view tableName) {
    return Utils::Extensions::Random(GetAll(tableName));
}
