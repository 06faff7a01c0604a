#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"

// Places as players name them: "(1203, 877)". Their map stands on a corner and counts from 100 on, one for every 100
// units of the world.
class MapPositionParser {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    // World positions. A map size is that of the island, in units of the world; without one, of the present island.
    static Vec2 PositionToHumaneTile(const Vec3& position);
    static Vec2 PositionToHumaneTile(const Vec3& position, int mapSize);
    static Vec3 HumaneTileToPosition(const Vec2& tile);
    static Vec3 HumaneTileToPosition(const Vec2& tile, int mapSize);

    static std::string ToString(int x, int y);
    static bool TryParsePosition(std::string_view textPosition, int& x, int& y);  // exactly two numbers
    static bool TryGetPosition(std::string_view text, int& x, int& y);            // the first one in brackets
};
