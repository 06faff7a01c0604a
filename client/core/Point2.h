#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>

// A pair of whole numbers: a tile, or a cell of another grid. It travels as two 16-bit numbers.
struct Point2 {
    std::int32_t x = 0;
    std::int32_t y = 0;

    friend bool operator==(const Point2&, const Point2&) = default;
};

// A point that travels as two 8-bit numbers: a chunk, or a cell of an estate.
struct ChunkPoint : Point2 {
    ChunkPoint() = default;
    ChunkPoint(std::int32_t x, std::int32_t y) : Point2{x, y} {}
    ChunkPoint(const Point2& point) : Point2(point) {}
};

template <>
struct std::hash<Point2> {
    std::size_t operator()(const Point2& point) const {
        return static_cast<std::uint32_t>(point.x) + (static_cast<std::uint32_t>(point.y) << 16);
    }
};
template <>
struct std::hash<ChunkPoint> : std::hash<Point2> {};
