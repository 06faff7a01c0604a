/*
 * Converts between world positions and the tile numbers that players read, and between those
 * numbers and text. The two conversions of positions undo each other, so a change to the turn, the
 * shift or the scale of one needs its counterpart in the other. For text, TryGetPosition looks for
 * brackets and hands what is inside to TryParsePosition.
 */
#include "map/MapPositionParser.h"

#include <charconv>

#include "engine/text/Concat.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"

namespace {
constexpr float Root2 = 1.41421354f;
constexpr float Turn = 0.707106769f;  // sine and cosine of 45 degrees
constexpr float UnitsPerTile = 100;
constexpr float Padding = 100;

int MapSize() {
    return TerrainMeta::TileCount * TerrainA6::SingleTileSize;
}
}

MapPositionParser::Vec2 MapPositionParser::PositionToHumaneTile(const Vec3& position) {
    return PositionToHumaneTile(position, MapSize());
}

MapPositionParser::Vec2 MapPositionParser::PositionToHumaneTile(const Vec3& position, int mapSize) {
    // On a map of size 1000, the corner at x -500 and z 500 becomes (0, 0) and so tile (100, 100).
    // The middle of the world becomes (707.1, 0), which is tile (107.07, 100).
    const Vec2 turned(static_cast<float>(mapSize) / Root2 + position.x * Turn - position.z * Turn,
                      position.x * Turn + position.z * Turn);
    return turned / UnitsPerTile + Padding;
}

MapPositionParser::Vec3 MapPositionParser::HumaneTileToPosition(const Vec2& tile) {
    return HumaneTileToPosition(tile, MapSize());
}

MapPositionParser::Vec3 MapPositionParser::HumaneTileToPosition(const Vec2& tile, int mapSize) {
    const Vec2 turned = (tile - Padding) * UnitsPerTile;
    const float half = static_cast<float>(mapSize) / 2;
    // Tiles know no height, so y is 0 here.
    return {-half + (turned.x + turned.y) * Turn, 0, half + (turned.y - turned.x) * Turn};
}

std::string MapPositionParser::ToString(int x, int y) {
    return engine::Concat('(', x, ", ", y, ')');
}

bool MapPositionParser::TryParsePosition(std::string_view textPosition, int& x, int& y) {
    constexpr std::string_view Separators = ", )(";
    x = y = 0;
    int count = 0;
    while (true) {
        const std::size_t start = textPosition.find_first_not_of(Separators);
        if (start == textPosition.npos)
            return count == 2;
        textPosition.remove_prefix(start);
        std::string_view piece = textPosition.substr(0, textPosition.find_first_of(Separators));
        textPosition.remove_prefix(piece.size());
        // std::from_chars takes a minus sign but no plus sign.
        if (piece.starts_with('+'))
            piece.remove_prefix(1);
        int number = 0;
        const auto [end, error] = std::from_chars(piece.data(), piece.data() + piece.size(), number);
        // Pieces such as "12a", or numbers too large for an int, are passed over and not counted.
        if (error != std::errc() || end != piece.data() + piece.size())
            continue;
        if (count == 0)
            x = number;
        else if (count == 1)
            y = number;
        // Counting goes on after the second number, so that "1, 2, 3" fails.
        ++count;
    }
}

bool MapPositionParser::TryGetPosition(std::string_view text, int& x, int& y) {
    for (std::size_t close = text.find(')'); close != text.npos; close = text.find(')', close + 1)) {
        const std::size_t open = text.rfind('(', close);
        // The second condition rejects a closing bracket whose opening one was already closed
        // before it.
        if (open != text.npos && text.find(')', open) == close &&
            TryParsePosition(text.substr(open + 1, close - open - 1), x, y))
            return true;
    }
    // A failed try may have left numbers behind.
    x = y = 0;
    return false;
}
