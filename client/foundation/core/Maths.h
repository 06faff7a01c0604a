#pragma once

#include <cstdint>
#include <limits>
#include <optional>

#include <glm/fwd.hpp>

#include "engine/math/Vectors.h"

namespace engine {
class Transform;
}

// Directions and curves. Angles are in degrees: yaw 0 looks to +z and yaw 90 to +x, pitch is the angle above the
// ground.
namespace Utils::Maths {

using engine::Quat;
using engine::Vec2;
using engine::Vec3;

inline constexpr Vec3 InvalidVector{std::numeric_limits<float>::lowest()};  // stands for a place that is not known

float NormalizeAngDeg(float ang);  // above -180, up to 180
float PositiveAngDeg(float ang);   // from 0 to below 360
float DistanceAngDeg(float ang1, float ang2);

float CalcYaw(const Vec3& dir);  // from 0 to 360
float CalcYaw(const engine::Transform& transform);
float CalcYawWithTarget(const Vec3& target, const Vec3& source);
Vec3 CalcDirectionFromYaw(float yawDeg);
Vec3 ProjectDirection(const engine::Transform& transform);  // where it looks to, along the ground

float CalcPitch(const Vec3& dir);
// The target, moved up or down until its pitch from the source lies between the limits.
Vec3 LimitPitchWithTarget(const Vec3& target, const Vec3& source, float pitchDegMin, float pitchDegMax);

// Whether the target stands in front of somebody, by less than that angle to either side; heights don't matter.
bool CheckWithinAngle(const Vec3& sourcePos, const Vec3& sourceForward, const Vec3& targetPos, float angleDiffLimitDeg);

Vec3 Normalized(const Vec3& vector);  // zero stays zero
Vec2 Normalized(const Vec2& vector);
inline Vec3 Make2D(const Vec3& pos) {
    return {pos.x, 0, pos.z};
}
Vec3 KeepDistancePos(const Vec3& from, const Vec3& to, float distance);         // that far from `from`, towards `to`
Vec3 ClampEndWithDistance(const Vec3& begin, const Vec3& end, float distance);  // the same, but not beyond `end`
Vec3 GetRandomSurroundingPos(const Vec3& pos, float radius);                    // on the ground
float RandomSign(float value);                                                  // it or its opposite
Vec3 RandomSignVector(float disp);                                              // the same for each component

// Where the segment p1-p2 comes nearest to the line through q1 and q2, kept to its first half and pushed a little
// towards p2. Nothing for parallel lines and single points.
std::optional<Vec3> LineLineIntersect(const Vec3& p1, const Vec3& p2, const Vec3& q1, const Vec3& q2);

struct Placement {
    Vec3 Position;
    Quat Rotation;
    Vec3 Scale;
};
Placement DecomposeMatrix(const glm::mat4& matrix);

// The smooth way from `start` to `end` by a curve that also passes the points around them.
Vec3 CatmullRom(const Vec3& previous, const Vec3& start, const Vec3& end, const Vec3& next, float percentComplete);

// From one value to another, slowly at first.
template <class T>
T EaseInQuad(const T& from, const T& to, float ratio) {
    return (to - from) * (ratio * ratio) + from;
}

struct BezierCurve3 {
    Vec2 P1, P2, P3;
    Vec2 Get(float ratio) const;
    float Integration(float ratio) const;  // the length up to there, but for a constant
    float Length() const { return Integration(1) - Integration(0); }
    // Moves the ratio on by a length of the curve. False when the curve ends before: then the ratio says for which part
    // of the length there was room.
    bool Next(float len, float& ratio) const;
};
struct BezierCurve4 {
    Vec2 P1, P2, P3, P4;
    Vec2 Get(float ratio) const;
    // The same by the distance as the crow flies; at the end the ratio says for which part there was no room.
    bool Next(float len, float& ratio) const;
};
// Leaves `begin` along `beginOut` and reaches `end` from where `endIn` points; both reach half-way along the chord.
BezierCurve4 MakeBezierCurve4(const Vec2& begin, const Vec2& end, const Vec2& beginOut, const Vec2& endIn);

int Mod(int x, int m);              // from 0 to below `m`, also for a negative x
std::int64_t ToLong(double value);  // cut towards zero; the nearest limit beyond 64 bits, 0 for what is no number
}
