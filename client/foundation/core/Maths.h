#pragma once

#include <cstdint>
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

Vec3 Normalized(const Vec3& vector);  // zero stays zero
Vec2 Normalized(const Vec2& vector);
inline Vec3 Make2D(const Vec3& pos) {
    return {pos.x, 0, pos.z};
}
Vec3 GetRandomSurroundingPos(const Vec3& pos, float radius);  // on the ground
Vec3 RandomSignVector(float disp);                            // each component `disp` or its opposite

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

struct BezierCurve4 {
    Vec2 P1, P2, P3, P4;
    Vec2 Get(float ratio) const;
};
// Leaves `begin` along `beginOut` and reaches `end` from where `endIn` points; both reach half-way along the chord.
BezierCurve4 MakeBezierCurve4(const Vec2& begin, const Vec2& end, const Vec2& beginOut, const Vec2& endIn);

int Mod(int x, int m);              // from 0 to below `m`, also for a negative x
std::int64_t ToLong(double value);  // cut towards zero; the nearest limit beyond 64 bits, 0 for what is no number
}
