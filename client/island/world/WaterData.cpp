/*
 * Turns a chunk's depth bytes into vertex colours for its sixteen water tiles, for either the sea
 * or the lakes. CreateWaterMask samples nine points on each tile through GetWaterDepth, which
 * blends the four nearest bytes, and marks the tiles that are deep enough. The river depth travels
 * along in alpha but does not make a tile visible.
 */
#include "world/WaterData.h"

#include <cmath>

#include "world/RiverData.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"

using engine::Vec2;

float WaterData::ByteToDepth(std::uint8_t byte, bool isOcean) {
    // The upper half of the numbers are lakes.
    const bool isLake = byte & 128;
    // Each kind of water sees the other as dry land. Byte 192 is a lake of depth 64 / 127, about
    // 0.5, and 0 for the sea.
    return isLake == isOcean ? 0 : static_cast<float>(byte & 127) / 127;
}

float WaterData::GetWaterDepth(const Vec2& uv, bool isOcean) const {
    const float x = uv.x * static_cast<float>(_width - 1);
    const float y = uv.y * static_cast<float>(_height - 1);
    const int x0 = static_cast<int>(std::floor(x));
    const int y0 = static_cast<int>(std::floor(y));
    const int x1 = std::min(x0 + 1, _width - 1);
    const int y1 = std::min(y0 + 1, _height - 1);
    // At uv 1 both columns are the last one, and the share is 0, so nothing is read past the edge.
    // This holds only for uv from 0 to 1.
    const float fx = x1 > x0 ? x - static_cast<float>(x0) : 0;
    const float fy = y1 > y0 ? y - static_cast<float>(y0) : 0;
    return (1 - fy) * ((1 - fx) * DepthAt(x0, y0, isOcean) + fx * DepthAt(x1, y0, isOcean)) +
           fy * ((1 - fx) * DepthAt(x0, y1, isOcean) + fx * DepthAt(x1, y1, isOcean));
}

std::optional<WaterData::WaterMask> WaterData::CreateWaterMask(std::array<bool, Tiles>& tileExist, bool isOcean,
                                                               const RiverData* riverData,
                                                               const engine::Vec3& chunkPos) const {
    const float threshold = isOcean ? 0.1f : 0.3f;
    const Vec2 mapTile = TerrainA6::ClientPositionToTilePosition(chunkPos);
    const float tileCount = static_cast<float>(std::max(1, TerrainMeta::TileCount));
    // Numbers beyond a byte wrap around; before the edge of the map they are negative.
    const auto wrapped = [](float value) { return static_cast<float>(static_cast<int>(value) & 255) / 255; };

    tileExist.fill(false);
    WaterMask mask;
    bool hasWater = false;
    for (int tile = 0; tile < Tiles; ++tile)
        for (int row = 0; row < mask.Height; ++row)
            for (int column = 0; column < mask.Width; ++column) {
                // Eight steps of 0.125 cross the chunk. Tile 5 at column 2 and tile 6 at column 0
                // both get 0.5, so neighbours agree along their common border.
                const Vec2 uv(static_cast<float>(2 * (tile % 4) + column) * 0.125f,
                              static_cast<float>(2 * (tile / 4) + row) * 0.125f);
                const float depth = GetWaterDepth(uv, isOcean);
                const float river = riverData ? riverData->GetRiverDepth(uv) : 0;
                const auto index = static_cast<std::size_t>(tile);
                // One vertex above the threshold is enough to show the whole tile.
                if (depth > threshold)
                    tileExist[index] = hasWater = true;
                engine::Color color{wrapped(depth * 255), wrapped(depth * 255), wrapped(depth * 255),
                                    wrapped(river * 255)};
                if (isOcean) {
                    color.G = wrapped((mapTile.x + static_cast<float>(column)) * 255 / tileCount);
                    color.B = wrapped((mapTile.y + static_cast<float>(row)) * 255 / tileCount);
                }
                mask.MaskColors[index].push_back(color);
            }
    return hasWater ? std::optional(std::move(mask)) : std::nullopt;
}
