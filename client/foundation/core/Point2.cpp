/*
 * Does the arithmetic of whole-numbered points. Whole-number operations compute in 64 bits and go
 * through Wrapped; those with fractions go through floats and Whole, where large coordinates lose
 * digits beyond 24 bits.
 */
#include "core/Point2.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

#include <glm/vec2.hpp>

#include "engine/text/Concat.h"

namespace {
// The whole part; what is too large stops at the limits.
std::int32_t Whole(float number) {
    using Limits = std::numeric_limits<std::int32_t>;
    // Clamping would let NaN through, and converting that is undefined.
    if (std::isnan(number))
        return 0;
    // Clamps as double because a float can't hold 2147483647: it would round up to 2147483648,
    // which no longer fits.
    return static_cast<std::int32_t>(std::clamp<double>(number, Limits::min(), Limits::max()));
}

std::int32_t Wrapped(std::int64_t number) {
    // Keeps the low 32 bits: 2147483647 + 1 becomes -2147483648.
    return static_cast<std::int32_t>(number);
}
}

Point2::Point2(const glm::vec2& vector) : x(Whole(vector.x)), y(Whole(vector.y)) {}

glm::vec2 Point2::ToVector2() const {
    return {static_cast<float>(x), static_cast<float>(y)};
}

double Point2::Distance(const Point2& other) const {
    const Point2 way = other - *this;
    // Squares in double, as a 32-bit product would overflow from 46341 on.
    return std::sqrt(static_cast<double>(way.x) * way.x + static_cast<double>(way.y) * way.y);
}

std::string Point2::ToString() const {
    return engine::Concat(x, ", ", y);
}

Point2 Point2::Lerp(const Point2& cur, const Point2& dst, float alpha) {
    return Point2(cur.ToVector2() + (dst.ToVector2() - cur.ToVector2()) * std::clamp(alpha, 0.0f, 1.0f));
}

Point2 operator+(const Point2& a, const Point2& b) {
    return {Wrapped(std::int64_t{a.x} + b.x), Wrapped(std::int64_t{a.y} + b.y)};
}

Point2 operator-(const Point2& a, const Point2& b) {
    return {Wrapped(std::int64_t{a.x} - b.x), Wrapped(std::int64_t{a.y} - b.y)};
}

Point2 operator*(const Point2& a, std::int32_t factor) {
    return {Wrapped(std::int64_t{a.x} * factor), Wrapped(std::int64_t{a.y} * factor)};
}

Point2 operator*(const Point2& a, float factor) {
    return Point2(a.ToVector2() * factor);
}

Point2 operator/(const Point2& a, std::int32_t divisor) {
    if (divisor == 0)
        throw std::domain_error("a point divided by 0");
    // The lowest number divided by -1 would overflow in 32 bits; here it wraps back to itself.
    return {Wrapped(std::int64_t{a.x} / divisor), Wrapped(std::int64_t{a.y} / divisor)};
}

Point2 operator/(const Point2& a, float divisor) {
    const glm::vec2 exact = a.ToVector2() / divisor;
    // 5 / 2.0 gives 2 and 7 / 2.0 gives 4. Dividing by 0 ends at the limits, or at 0 for 0 / 0.
    return {Whole(std::nearbyint(exact.x)), Whole(std::nearbyint(exact.y))};
}
