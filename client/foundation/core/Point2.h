#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

#include <glm/fwd.hpp>

// A pair of whole numbers: a tile, or a cell of another grid. It travels as two 16-bit numbers.
// Arithmetic wraps at 32 bits; fractions are cut off, except by division, which rounds.
struct Point2 {
    static const Point2 zero, one, right, left, up, down;
    static const std::array<Point2, 4> dirs;

    std::int32_t x = 0;
    std::int32_t y = 0;

    constexpr Point2() = default;
    constexpr Point2(std::int32_t x, std::int32_t y) : x(x), y(y) {}
    explicit Point2(const glm::vec2& vector);

    glm::vec2 ToVector2() const;
    double Distance(const Point2& other) const;
    std::string ToString() const;
    static Point2 Lerp(const Point2& cur, const Point2& dst, float alpha);

    friend bool operator==(const Point2&, const Point2&) = default;
    friend Point2 operator+(const Point2& a, const Point2& b);
    friend Point2 operator-(const Point2& a, const Point2& b);
    friend Point2 operator-(const Point2& a) { return zero - a; }
    friend Point2 operator*(const Point2& a, std::int32_t factor);
    friend Point2 operator*(std::int32_t factor, const Point2& a) { return a * factor; }
    friend Point2 operator*(const Point2& a, float factor);
    friend Point2 operator/(const Point2& a, std::int32_t divisor);  // throws for 0
    friend Point2 operator/(const Point2& a, float divisor);         // to the nearest, halves to the even neighbour
};

inline constexpr Point2 Point2::zero{0, 0};
inline constexpr Point2 Point2::one{1, 1};
inline constexpr Point2 Point2::right{1, 0};
inline constexpr Point2 Point2::left{-1, 0};
inline constexpr Point2 Point2::up{0, 1};
inline constexpr Point2 Point2::down{0, -1};
inline constexpr std::array<Point2, 4> Point2::dirs{left, right, down, up};

// A point that travels as two 8-bit numbers: a chunk, or a cell of an estate.
struct ChunkPoint : Point2 {
    using Point2::Point2;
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
