#pragma once

#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

// The palettes that players and chance pick colours from, by name: resources of three bytes for each colour.
class ColorTableLoader {
public:
    static constexpr std::string_view ClothFile = "color_create.raw";
    static constexpr std::string_view SkinFile = "color_skin.raw";
    static constexpr std::string_view HairFile = "color_hair.raw";

    static const std::vector<engine::Color>& GetAll(std::string_view tableName);  // one magenta when it is missing
    static engine::Color GetRandom(std::string_view tableName);
};
