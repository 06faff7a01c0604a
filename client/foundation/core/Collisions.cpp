/*
 * Answers what a standing body would hit on its way and how it can slide along it, and offers ray
 * and sphere queries. A move starts as a CollisionParam, is swept by TryCapsuleCast, judged by
 * CheckCollision with the help of IsHeld, and bent by ProcessSimpleSliding until it fits. All
 * physics queries write into two shared buffers through Fill, so a returned span holds only until
 * the next query of its kind.
 */
#include "core/Collisions.h"

#include <algorithm>
#include <limits>
#include <vector>

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "core/LayerHelper.h"
#include "core/Maths.h"
#include "core/VectorExtensions.h"
#include "engine/objects/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

using engine::Collider;
using engine::Hit;
using engine::Physics;
using engine::SceneObject;
using engine::Vec3;

namespace Utils {

namespace {
// Sweeps and rays share this buffer, so a sweep also overwrites what RayCast returned. Neither
// buffer may start empty, since doubling a size of 0 would never make room.
std::vector<Hit> raycastHits(16);
std::vector<Collider*> colliders(64);

// Asks again with more room until everything fits.
template <class T, class Query>
std::span<const T> Fill(std::vector<T>& results, Query query) {
    int count;
    // A full buffer may hide further results: 16 hits in 16 places lead to another query with 32,
    // while 15 hits end the loop.
    while ((count = query(results)) == std::ssize(results))
        results.resize(results.size() * 2);
    return {results.data(), static_cast<std::size_t>(count)};
}

std::span<const Hit> Sweep(const CollisionParam& param) {
    // A body at rest has no direction, so the sweep gets an arbitrary one of unit length.
    const Vec3 direction = param.Direction == Vec3(0) ? Vec3(0, 0, 1) : param.Direction;
    return Fill(raycastHits, [&](std::span<Hit> room) {
        return Physics::Current().SweepCapsule(param.CapBegin, param.CapEnd, param.Radius, direction, param.Distance,
                                               param.Mask, room);
    });
}

// Turns about the vertical axis and leaves the height alone: 90 degrees take (0, 0, 1) to (1, 0,
// 0).
Vec3 TurnedByYaw(const Vec3& vector, float degrees) {
    const float sine = std::sin(glm::radians(degrees)), cosine = std::cos(glm::radians(degrees));
    return {vector.x * cosine + vector.z * sine, vector.y, vector.z * cosine - vector.x * sine};
}
}

CollisionParam Collisions::CreateCollisionParam(const Vec3& beginPos, const Vec3& delta) {
    constexpr float Radius = 20, Height = 180, Gap = 0.001f;
    const Vec3 feet(beginPos.x, std::max(beginPos.y, 0.0f), beginPos.z);
    // These are the centres of the end spheres, 20.001 and 159.999 above the feet. With the radius
    // of 20 the capsule spans 0.001 to 179.999, so it does not quite touch the floor it stands on.
    return {feet + Vec3(0, Radius + Gap, 0),
            feet + Vec3(0, Height - Radius - Gap, 0),
            Radius,
            Maths::Normalized(delta),
            glm::length(delta),
            LayerHelper::PropMask};
}

Collisions::RayCastResult Collisions::TryCapsuleCast(const CollisionParam& param, Hit& raycastHit) {
    const std::span<const Hit> hits = Sweep(param);
    // Triggers never stop a body. The first solid hit counts, in the order in which the sweep
    // lists them.
    const auto solid = std::find_if(hits.begin(), hits.end(), [](const Hit& hit) { return !hit.Collider->IsTrigger; });
    raycastHit = solid == hits.end() ? Hit() : *solid;
    return solid == hits.end()    ? RayCastResult::Pass
           : solid->Distance <= 0 ? RayCastResult::Overlapped
                                  : RayCastResult::Blocked;
}

// Who stands inside of something, such as the bed where he lay, may leave it. Who only touches it gets neither through
// it nor into anything else.
bool Collisions::IsHeld(const CollisionParam& param, Hit& raycastHit) {
    constexpr float Skin = 3, Inwards = -1e-3f;
    CollisionParam inner = param;
    inner.Radius -= Skin;
    inner.Distance = 0;
    // Keeps the colliders themselves, because the second sweep overwrites the hits of the first.
    // What the capsule still touches when 3 thinner, with radius 17, counts as something the body
    // is inside of.
    std::vector<const Collider*> around;
    for (const Hit& hit : Sweep(inner))
        around.push_back(hit.Collider);
    const std::span<const Hit> hits = Sweep(param);
    const auto held = std::find_if(hits.begin(), hits.end(), [&](const Hit& hit) {
        // A collider that is only touched, at distance 0, holds the body just when the move goes
        // against its normal. Moving along it or away from it stays free, and the small tolerance
        // absorbs rounding.
        return !hit.Collider->IsTrigger && !std::ranges::count(around, hit.Collider) &&
               (hit.Distance > 0 || glm::dot(param.Direction, hit.Normal) < Inwards);
    });
    if (held == hits.end())
        return false;
    raycastHit = *held;
    return true;
}

bool Collisions::IsInside(const Vec3& position) {
    constexpr float Skin = 8;
    CollisionParam inner = CreateCollisionParam(position, Vec3(0));
    inner.Radius -= Skin;
    Hit hit;
    // The capsule is 8 thinner here, with radius 12, so leaning against a wall does not count as
    // being inside.
    return TryCapsuleCast(inner, hit) != RayCastResult::Pass;
}

bool Collisions::CheckCollision(const CollisionParam& param, bool collideOnOverlapped, Hit& raycastHit) {
    switch (TryCapsuleCast(param, raycastHit)) {
        case RayCastResult::Blocked:
            return true;
        case RayCastResult::Overlapped:
            // When IsHeld says no, the move is allowed without the test of its end below;
            // otherwise somebody deep inside a thing could not take small steps out of it.
            return collideOnOverlapped || IsHeld(param, raycastHit);
        case RayCastResult::Pass:
            break;
    }
    // Even after a clear sweep, the capsule must fit where it comes to rest, so it is tested there
    // once more with no distance.
    CollisionParam end = param;
    end.CapBegin += param.Direction * param.Distance;
    end.CapEnd += param.Direction * param.Distance;
    end.Distance = 0;
    return TryCapsuleCast(end, raycastHit) != RayCastResult::Pass;
}

Vec3 Collisions::ProcessSimpleSliding(const CollisionParam& param) {
    constexpr int Attempts = 4;
    constexpr float Turn = 45, SpeedKept = 0.85f;
    CollisionParam attempt = param;
    // Each round tests the move and, if blocked, replaces it with a shorter one along the
    // obstacle. After four blocked attempts the body stays where it is.
    for (int i = 0; i < Attempts; ++i) {
        Hit hit;
        if (!CheckCollision(attempt, false, hit))
            return attempt.Direction * attempt.Distance;
        const Vec3 normal = Maths::Normalized(Maths::Make2D(hit.Normal));
        const Vec3 side = TurnedByYaw(-normal, 90);
        constexpr float HeadOn = 1e-4f;  // normals are not exact
        // Turns the move towards the side it already leans to. With the normal (0, 0, -1), side is
        // (1, 0, 0). A move of (0, 0, 10) has no lean, so it turns by -45 degrees to about (-7.07,
        // 0, 7.07). The threshold keeps tiny errors in the normal from flipping that choice
        // between frames.
        Vec3 move = TurnedByYaw(attempt.Direction * attempt.Distance,
                                glm::dot(attempt.Direction, side) > HeadOn ? Turn : -Turn);
        // Without its part along the normal, the move in that example becomes (-7.07, 0, 0), and
        // 85 percent of its length, about 6.01, goes into the next attempt.
        move -= Extensions::NearestPointOnAxis(normal, move, true);
        attempt.Direction = Maths::Normalized(move);
        attempt.Distance = glm::length(move) * SpeedKept;
    }
    return Vec3(0);
}

std::span<const Hit> Collisions::RayCast(const engine::Ray& ray, float dist, std::uint32_t mask) {
    constexpr float AcrossTheWorld = 1e6f;
    return Fill(raycastHits, [&](std::span<Hit> room) {
        // The cap turns an infinite distance, as RayCastContextAction passes it, into a finite
        // one.
        return Physics::Current().RayCast(ray, std::min(dist, AcrossTheWorld), mask, room);
    });
}

std::span<Collider* const> Collisions::OverlapSphere(const Vec3& pos, float radius, std::uint32_t mask) {
    return Fill(colliders,
                [&](std::span<Collider*> room) { return Physics::Current().OverlapSphere(pos, radius, mask, room); });
}

SceneObject* Collisions::GetTransformOfNearestHit(std::span<const Hit> hits, std::string_view tagname) {
    for (const Hit& hit : hits)
        for (SceneObject* object = &hit.Collider->Object(); object; object = object->Parent())
            if (tagname.empty() || object->Tag == tagname)
                return object;
    return nullptr;
}

SceneObject* Collisions::RayCastContextAction(const engine::Ray& ray, std::uint32_t mask, std::string_view tagname) {
    return GetTransformOfNearestHit(RayCast(ray, std::numeric_limits<float>::infinity(), mask), tagname);
}
}
