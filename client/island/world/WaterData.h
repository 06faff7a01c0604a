#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/math/Vectors.h"

class RiverData;

// How deep the sea and the lakes of a chunk are at the corners of its tiles. Depths go from 0, dry land, to 1.
class WaterData {
public:
    static constexpr int Tiles = 16;  // of a water chunk, see WaterChunk

    WaterData(int width, int height, std::span<const std::uint8_t> bytes)
        : _width(width), _height(height), _bytes(bytes.begin(), bytes.end()) {}

    float GetWaterDepth(const engine::Vec2& uv, bool isOcean) const;  // uv from 0 to 1 across the chunk

    // What the surface's meshes show: the colours of the vertices of each water tile.
    struct WaterMask {
        std::array<std::vector<engine::Color>, Tiles> MaskColors;
        int Width = 3;
        int Height = 3;
    };
    // Nothing when the chunk has no such water; `tileExist` says which of its water tiles have. `chunkPos` is the place
    // of the chunk in the scene.
    std::optional<WaterMask> CreateWaterMask(std::array<bool, Tiles>& tileExist, bool isOcean,
                                             const RiverData* riverData, const engine::Vec3& chunkPos) const;

    static float ByteToDepth(std::uint8_t byte, bool isOcean);

private:
    float DepthAt(int x, int y, bool isOcean) const {
        return ByteToDepth(_bytes[static_cast<std::size_t>(x + y * _width)], isOcean);
    }

    int _width;
    int _height;
    std::vector<std::uint8_t> _bytes;
};
