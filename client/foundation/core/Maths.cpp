/*
 * Turns directions into angles and back, limits positions, and finds points along curves. The
 * angle functions rest on PositiveAngDeg, which brings an angle into one turn. Ground directions
 * are flattened with Make2D and then normalised; Normalized gives zero for hardly any length, so
 * its callers need no check of their own for equal positions. Both curves step forward in Next,
 * which hands Advance a measure of how far a ratio overshoots.
 */
#include "core/Maths.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include <glm/geometric.hpp>
#include <glm/mat4x4.hpp>
#include <glm/trigonometric.hpp>

#include "engine/math/Random.h"
#include "engine/objects/Transform.h"

namespace Utils::Maths {

float PositiveAngDeg(float ang) {
    // The remainder keeps the sign of the angle: -450 gives -90 here and 270 after the next step.
    const float turned = std::fmod(ang, 360.0f);
    const float positive = turned < 0 ? turned + 360 : turned;
    return positive < 360 ? positive : 0;  // a tiny negative angle rounds up to a full turn
}

float NormalizeAngDeg(float ang) {
    const float positive = PositiveAngDeg(ang);
    return positive > 180 ? positive - 360 : positive;
}

float DistanceAngDeg(float ang1, float ang2) {
    // Goes the short way round: from 350 to 10 the difference is -340, which normalises to 20.
    return std::abs(NormalizeAngDeg(ang2 - ang1));
}

Vec3 Normalized(const Vec3& vector) {
    const float length = glm::length(vector);
    return length > 1e-5f ? vector / length : Vec3(0);
}
Vec2 Normalized(const Vec2& vector) {
    const float length = glm::length(vector);
    return length > 1e-5f ? vector / length : Vec2(0);
}

float CalcYaw(const Vec3& dir) {
    // x comes before z, so the angle counts from +z towards +x: (-1, 0, 0) gives -90 and then 270.
    // A zero vector gives 0.
    const float yaw = glm::degrees(std::atan2(dir.x, dir.z));
    return yaw < 0 ? yaw + 360 : yaw;
}

float CalcYaw(const engine::Transform& transform) {
    return CalcYaw(ProjectDirection(transform));
}

float CalcYawWithTarget(const Vec3& target, const Vec3& source) {
    return CalcYaw(Normalized(Make2D(target - source)));
}

Vec3 CalcDirectionFromYaw(float yawDeg) {
    const float yaw = glm::radians(yawDeg);
    return {std::sin(yaw), 0, std::cos(yaw)};
}

Vec3 ProjectDirection(const engine::Transform& transform) {
    return Normalized(Make2D(transform.Forward()));
}

float CalcPitch(const Vec3& dir) {
    return glm::degrees(std::atan2(dir.y, glm::length(Make2D(dir))));
}

Vec3 LimitPitchWithTarget(const Vec3& target, const Vec3& source, float pitchDegMin, float pitchDegMax) {
    // Limits of 330 and 30 are read as -30 and 30. Staying within 89 degrees keeps the tangent
    // below from exploding.
    const float low = std::max(-89.0f, NormalizeAngDeg(pitchDegMin));
    const float high = std::min(89.0f, NormalizeAngDeg(pitchDegMax));
    const float pitch = CalcPitch(Normalized(target - source));
    if (low <= pitch && pitch <= high)
        return target;
    const float distance = glm::length(Make2D(target - source));
    // Only the height changes. From the origin to (0, 10, 10) the pitch is 45; with limits of -30
    // and 30 the height becomes 10 * tan(30), about 5.8.
    return {target.x, source.y + distance * std::tan(glm::radians(pitch > 0 ? high : low)), target.z};
}

bool CheckWithinAngle(const Vec3& sourcePos, const Vec3& sourceForward, const Vec3& targetPos,
                      float angleDiffLimitDeg) {
    // The cosine falls as the angle grows, so the limit belongs between 0 and 180. A target right
    // on the source gives a product of 0 and passes only for limits above 90.
    return std::cos(glm::radians(angleDiffLimitDeg)) <
           glm::dot(Normalized(Make2D(sourceForward)), Normalized(Make2D(targetPos - sourcePos)));
}

Vec3 KeepDistancePos(const Vec3& from, const Vec3& to, float distance) {
    return from + Normalized(to - from) * distance;
}

Vec3 ClampEndWithDistance(const Vec3& begin, const Vec3& end, float distance) {
    return distance >= glm::distance(begin, end) ? end : KeepDistancePos(begin, end, distance);
}

Vec3 GetRandomSurroundingPos(const Vec3& pos, float radius) {
    return Make2D(pos + CalcDirectionFromYaw(static_cast<float>(engine::Random::Range(0, 360))) * radius);
}

float RandomSign(float value) {
    return engine::Random::Value() > 0.5f ? value : -value;
}

Vec3 RandomSignVector(float disp) {
    const float x = RandomSign(disp), y = RandomSign(disp), z = RandomSign(disp);
    return {x, y, z};
}

std::optional<Vec3> LineLineIntersect(const Vec3& p1, const Vec3& p2, const Vec3& q1, const Vec3& q2) {
    const Vec3 between = p1 - q1, line = q2 - q1, segment = p2 - p1;
    if (line == Vec3(0) || segment == Vec3(0))
        return std::nullopt;
    const float alongBoth = glm::dot(line, segment), lineSquared = glm::dot(line, line);
    // Equals both squared lengths times the squared sine of the angle between the lines, hence 0
    // for parallel ones.
    const float denominator = glm::dot(segment, segment) * lineSquared - alongBoth * alongBoth;
    if (std::abs(denominator) < std::numeric_limits<float>::min())
        return std::nullopt;
    const float nearest =
        (glm::dot(between, line) * alongBoth - glm::dot(between, segment) * lineSquared) / denominator;
    // If a line crosses the segment from the origin to (10, 0, 0) at x = 2, `nearest` is 0.2 and
    // the result lies at x = 2.5.
    return p1 + (std::clamp(nearest, 0.0f, 0.5f) + 0.05f) * segment;
}

Placement DecomposeMatrix(const glm::mat4& matrix) {
    return {Vec3(matrix[3]),
            engine::LookRotation(Vec3(matrix[2]), Vec3(matrix[1])),
            {glm::length(matrix[0]), glm::length(matrix[1]), glm::length(matrix[2])}};
}

Vec3 CatmullRom(const Vec3& previous, const Vec3& start, const Vec3& end, const Vec3& next, float percentComplete) {
    const float t = percentComplete, t2 = t * t, t3 = t2 * t;
    // The weights add up to 1. At 0 only `start` is left and at 1 only `end`; half-way they are
    // -1/16, 9/16, 9/16 and -1/16.
    return previous * (t2 - 0.5f * t3 - 0.5f * t) + start * (1.5f * t3 - 2.5f * t2 + 1) +
           end * (0.5f * t + 2 * t2 - 1.5f * t3) + next * (0.5f * t3 - 0.5f * t2);
}

namespace {

// Halves the rest of a curve until hardly anything is left between the ratio and the place that is looked for.
template <class Excess>
void Advance(float& ratio, const Excess& excess) {
    constexpr int Steps = 32;  // more than a ratio has digits
    float low = ratio, high = 1;
    for (int i = 0; i < Steps; ++i) {
        ratio = low + (high - low) / 2;
        const float beyond = excess(ratio);
        // The unit is that of the caller: a length for BezierCurve3, a squared distance for
        // BezierCurve4. There a step of 10 may end with a square between 99 and 101.
        if (std::abs(beyond) < 1)
            break;
        (beyond > 0 ? high : low) = ratio;
    }
}
}

Vec2 BezierCurve3::Get(float ratio) const {
    const float rest = 1 - ratio;
    return rest * rest * P1 + 2 * ratio * rest * P2 + ratio * ratio * P3;
}

// The speed is the root of a r^2 + b r + c.
float BezierCurve3::Integration(float ratio) const {
    const glm::dvec2 bend = 2.0 * (glm::dvec2(P1) - 2.0 * glm::dvec2(P2) + glm::dvec2(P3));
    const glm::dvec2 start = 2.0 * (glm::dvec2(P2) - glm::dvec2(P1));
    const double r = ratio, a = glm::dot(bend, bend), b = 2 * glm::dot(bend, start), c = glm::dot(start, start);
    // Without a bend the speed is constant, and the formula below would divide by 0.
    if (a == 0)
        return static_cast<float>(std::sqrt(c) * r);
    const double speed = std::sqrt(std::max(0.0, a * r * r + b * r + c)), slope = 2 * a * r + b, root = std::sqrt(a);
    double length = slope * 2 * root * speed;
    constexpr double Straight = 1e-9;  // the curve doesn't leave its chord
    // A clearly negative discriminant keeps the argument of the logarithm above 0. On a straight
    // curve a negative slope can cancel the root, and the factor is about 0 anyway, so the term is
    // left out.
    if (const double discriminant = b * b - 4 * a * c; discriminant < -Straight * a * (a + c))
        length -= discriminant * std::log(slope + 2 * root * speed);
    return static_cast<float>(length / (8 * a * root));
}

bool BezierCurve3::Next(float len, float& ratio) const {
    const float start = Integration(ratio), rest = Integration(1) - start;
    if (rest < len) {
        ratio = rest / len;
        return false;
    }
    Advance(ratio, [&](float to) { return Integration(to) - start - len; });
    return true;
}

bool BezierCurve4::Next(float len, float& ratio) const {
    const Vec2 start = Get(ratio);
    if (const float rest = glm::distance(start, Get(1)); rest < len) {
        ratio = 1 - rest / len;
        return false;
    }
    Advance(ratio, [&](float to) { return glm::dot(Get(to) - start, Get(to) - start) - len * len; });
    return true;
}

Vec2 BezierCurve4::Get(float ratio) const {
    const float r = ratio, rest = 1 - ratio;
    return rest * rest * rest * P1 + 3 * r * rest * rest * P2 + 3 * r * r * rest * P3 + r * r * r * P4;
}

BezierCurve4 MakeBezierCurve4(const Vec2& begin, const Vec2& end, const Vec2& beginOut, const Vec2& endIn) {
    const Vec2 chord = end - begin;
    const auto handle = [](const Vec2& direction, const Vec2& along) {
        const float length = glm::length(direction), half = glm::length(along) / 2;
        if (length == 0)
            return direction;
        // One that stands across the chord never gets anywhere along it.
        const float projection = glm::dot(direction, along) / (length * 2 * half);
        // `projection` is a cosine. With a chord of 10 and a direction 60 degrees off it, the
        // handle gets 5 / 0.5 = 10 long and so reaches 5 along the chord. When both ends coincide
        // it is NaN, the comparison fails and the handle is zero.
        return direction / length * (std::abs(projection) > 1e-5f ? half / projection : half);
    };
    return {begin, begin + handle(beginOut, chord), end + handle(endIn, -chord), end};
}

int Mod(int x, int m) {
    // -1 and 4 give -1, then 3. The outer remainder brings a positive x back: 5 gives 1, then 5,
    // then 1.
    return (x % m + m) % m;
}

std::int64_t ToLong(double value) {
    using Limits = std::numeric_limits<std::int64_t>;
    if (std::isnan(value))
        return 0;
    // 2^63 is the first value that doesn't fit, and converting it would be undefined. Infinities
    // end at the limits too.
    if (std::abs(value) < 0x1p63)
        return static_cast<std::int64_t>(value);
    return value > 0 ? Limits::max() : Limits::min();
}
}
