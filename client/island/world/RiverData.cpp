/*
 * Reads a grid of three bytes per corner, two for the flow and one for the depth. GetRiverDepth
 * and GetRiverFlow blend the four corners that CalcDataCoord finds around a place, while
 * CreateRiverMask turns the whole grid into vertex colours, tile by tile. Places are given as
 * shares of the grid from 0 to 1, and nothing clamps them below 0 or above 1.
 */
#include "world/RiverData.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>

#include "core/Maths.h"

using engine::Vec2;
using Utils::Maths::Normalized;

// With a width of 17, 0.53125 gives 8.5: corners 8 and 9, and halfway between them. At 1 the
// second corner would lie outside, so both are 16 and the share is 0.
void RiverData::CalcDataCoord(const Vec2& uv, int& x0, int& y0, int& x1, int& y1, float& interpX,
                              float& interpY) const {
    const float x = uv.x * static_cast<float>(_width - 1);
    const float y = uv.y * static_cast<float>(_length - 1);
    x0 = static_cast<int>(std::floor(x));
    y0 = static_cast<int>(std::floor(y));
    x1 = std::min(x0 + 1, _width - 1);
    y1 = std::min(y0 + 1, _length - 1);
    interpX = x1 > x0 ? x - static_cast<float>(x0) : 0;
    interpY = y1 > y0 ? y - static_cast<float>(y0) : 0;
}

float RiverData::GetRiverDepth(const Vec2& uv) const {
    int x0, y0, x1, y1;
    float fx, fy;
    CalcDataCoord(uv, x0, y0, x1, y1, fx, fy);
    const auto depth = [&](int x, int y) { return static_cast<float>(At(x, y)[2]); };
    return glm::mix(glm::mix(depth(x0, y0), depth(x1, y0), fx), glm::mix(depth(x0, y1), depth(x1, y1), fx), fy) / 255;
}

// Maps bytes to the range from -1 to 1: 0 becomes -1 and 255 becomes 1.
Vec2 RiverData::FlowAt(int x, int y) const {
    const std::uint8_t* flow = At(x, y);
    return Normalized(Vec2(flow[0], flow[1]) / 255.0f * 2.0f - 1.0f);
}

// A blend of two directions is shorter than either, hence the second normalizing.
Vec2 RiverData::GetRiverFlow(const Vec2& uv) const {
    int x0, y0, x1, y1;
    float fx, fy;
    CalcDataCoord(uv, x0, y0, x1, y1, fx, fy);
    return Normalized(
        glm::mix(glm::mix(FlowAt(x0, y0), FlowAt(x1, y0), fx), glm::mix(FlowAt(x0, y1), FlowAt(x1, y1), fx), fy));
}

// Each tile gets 25 colours, row by row. The grid has to have at least 17 corners each way, as the
// last tile reads up to corner 16.
std::optional<RiverData::RiverMask> RiverData::CreateRiverMask(std::array<bool, Tiles>& riverTileExist) const {
    constexpr int Shallow = 4;
    constexpr int Vertices = 5;  // of a river tile in each direction; neighbours share their edge
    riverTileExist.fill(false);
    RiverMask mask{.MaskColors = {}, .Width = _width, .Height = _length};
    for (int tile = 0; tile < Tiles; ++tile)
        for (int row = 0; row < Vertices; ++row)
            for (int column = 0; column < Vertices; ++column) {
                // Tiles start four corners apart: tile 6 covers columns 8 to 12 and rows 4 to 8.
                const std::uint8_t* point = At(4 * (tile % 4) + column, 4 * (tile / 4) + row);
                const bool hasRiver = point[2] > Shallow;
                const auto index = static_cast<std::size_t>(tile);
                // One wet corner is enough for the tile to count.
                riverTileExist[index] |= hasRiver;
                // Dry corners get the middle value for the flow, which is nearly none, and no
                // depth.
                mask.MaskColors[index].push_back(hasRiver
                                                     ? engine::Color::FromBytes(point[0], point[1], point[2], point[2])
                                                     : engine::Color::FromBytes(127, 127, 0, 0));
            }
    const bool hasAny = std::find(riverTileExist.begin(), riverTileExist.end(), true) != riverTileExist.end();
    return hasAny ? std::optional(std::move(mask)) : std::nullopt;
}
