#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/math/Vectors.h"

// The river of a chunk at the corners of its tiles: where it flows to and how deep it is, from 0 to 1.
class RiverData {
public:
    static constexpr int Tiles = 16;  // of a river chunk, see WaterChunk

    RiverData(int width, int length, std::span<const std::uint8_t> riverData)
        : _width(width), _length(length), _riverData(riverData.begin(), riverData.end()) {}

    // The four corners around a place, and how near it is to the second ones.
    void CalcDataCoord(const engine::Vec2& uv, int& x0, int& y0, int& x1, int& y1, float& interpX,
                       float& interpY) const;
    float GetRiverDepth(const engine::Vec2& uv) const;
    engine::Vec2 GetRiverFlow(const engine::Vec2& uv) const;  // of length 1, or zero

    struct RiverMask {
        std::array<std::vector<engine::Color>, Tiles> MaskColors;
        int Width = 0;
        int Height = 0;
    };
    // Nothing when no river runs through the chunk.
    std::optional<RiverMask> CreateRiverMask(std::array<bool, Tiles>& riverTileExist) const;

private:
    // Flow along x and y, and depth.
    const std::uint8_t* At(int x, int y) const { return &_riverData[static_cast<std::size_t>(3 * (x + y * _width))]; }
    engine::Vec2 FlowAt(int x, int y) const;

    int _width;
    int _length;
    std::vector<std::uint8_t> _riverData;
};
