/*
 * Converts world positions to the turned tile numbers that players read and back, and reads or
 * writes those numbers as text. The two conversions undo each other except for the height, which
 * is dropped and comes back as 0. For text, TryGetPosition finds the brackets and leaves what is
 * between them to TryParsePosition.
 */
#include "map/MapPositionParser.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/text/Concat.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"

using engine::Vec2;
using engine::Vec3;

namespace MapPositionParser {
namespace {
constexpr float Root2 = 1.41421354f;
constexpr float Cos45 = 0.707106769f;
constexpr float Sin45 = Cos45;
constexpr float Padding = 100;
constexpr float UnitsPerStep = 100;

int DefaultMapSize() {
    return TerrainMeta::TileCount * TerrainA6::SingleTileSize;
}
}

Vec2 PositionToHumaneTile(const Vec3& position) {
    return PositionToHumaneTile(position, DefaultMapSize());
}

Vec2 PositionToHumaneTile(const Vec3& position, int mapSize) {
    // Half the diagonal, mapSize / Root2, is added to x, so that the corner at x = -mapSize / 2, z
    // = mapSize / 2 comes to 0 on both axes and ends as (100, 100).
    const Vec2 turned{static_cast<float>(mapSize) / Root2 + position.x * Cos45 - position.z * Sin45,
                      position.x * Sin45 + position.z * Cos45};
    return turned / UnitsPerStep + Padding;
}

Vec3 HumaneTileToPosition(const Vec2& tile) {
    return HumaneTileToPosition(tile, DefaultMapSize());
}

Vec3 HumaneTileToPosition(const Vec2& tile, int mapSize) {
    const Vec2 turned = (tile - Padding) * UnitsPerStep;
    const float half = static_cast<float>(mapSize) / 2;
    return {-half + turned.x * Cos45 + turned.y * Sin45, 0, half - turned.x * Sin45 + turned.y * Cos45};
}

Point2 Round(const Vec2& humaneTile) {
    // In the default rounding mode halves go to the even number: 100.5 gives 100, 101.5 gives 102.
    return {static_cast<int>(std::nearbyint(humaneTile.x)), static_cast<int>(std::nearbyint(humaneTile.y))};
}

std::string ToString(int x, int y) {
    return engine::Concat('(', x, ", ", y, ')');
}

std::string GetPositionText(const Point2& humaneTile) {
    return engine::Concat("[ffd85b]X[-] ", humaneTile.x, " [ffd85b]Y[-] ", humaneTile.y);
}

std::optional<Point2> TryParsePosition(std::string_view text) {
    constexpr std::string_view Separators = ", )(";
    Point2 position;
    int count = 0;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find_first_of(Separators), text.size());
        std::string_view piece = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        // std::from_chars reads a minus but refuses a plus.
        if (piece.starts_with('+'))
            piece.remove_prefix(1);
        int number = 0;
        const char* const last = piece.data() + piece.size();
        // Only a piece that is a whole number to its last character counts. Words, 12.5, numbers
        // too large for an int and the empty piece between comma and space are skipped.
        if (const auto read = std::from_chars(piece.data(), last, number);
            piece.empty() || read.ec != std::errc() || read.ptr != last)
            continue;
        if (count < 2)
            (count == 0 ? position.x : position.y) = number;
        // Numbers after the second are counted but not stored, so "1, 2, 3" ends with 3 and is
        // refused.
        ++count;
    }
    return count == 2 ? std::optional(position) : std::nullopt;
}

std::optional<Point2> TryGetPosition(std::string_view text) {
    for (std::size_t close = text.find(')'); close != text.npos; close = text.find(')')) {
        // The nearest opening bracket is taken, so "(at (3, 4)" still gives 3 and 4.
        if (const std::size_t open = text.substr(0, close).rfind('('); open != text.npos)
            if (const auto position = TryParsePosition(text.substr(open + 1, close - open - 1)))
                return position;
        text.remove_prefix(close + 1);
    }
    return std::nullopt;
}
}
