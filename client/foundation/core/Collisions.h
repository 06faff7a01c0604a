#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "engine/math/Vectors.h"

namespace engine {
class Collider;
class SceneObject;
struct Hit;
struct Ray;
}

namespace Utils {

// A capsule that is moved through the world.
struct CollisionParam {
    engine::Vec3 CapBegin{0};  // centres of its lower and its upper end
    engine::Vec3 CapEnd{0};
    float Radius = 0;
    engine::Vec3 Direction{0};  // unit length
    float Distance = 0;
    std::uint32_t Mask = 0;  // the layers that stand in the way
};

// What stands in the way of characters, and what a ray meets. Results lie in lists that all callers share: they are
// good until the next query.
class Collisions {
public:
    enum class RayCastResult {
        Pass,
        Blocked,
        Overlapped,  // something is touched at the start already
    };

    // The body of a character that stands at `beginPos` and moves by `delta`. Props stand in its way.
    static CollisionParam CreateCollisionParam(const engine::Vec3& beginPos, const engine::Vec3& delta);

    static RayCastResult TryCapsuleCast(const CollisionParam& param, engine::Hit& raycastHit);

    // Whether the way or its end is blocked. What is touched at the start counts only when asked.
    static bool CheckCollision(const CollisionParam& param, bool collideOnOverlapped, engine::Hit& raycastHit);

    // Whether somebody who stands there is in the middle of something, and not only touches it.
    static bool IsInside(const engine::Vec3& position);

    // How far the character gets instead, sliding along what it meets; zero when it is stuck.
    static engine::Vec3 ProcessSimpleSliding(const CollisionParam& param);

    // Everything on the way, nearest first, triggers included.
    static std::span<const engine::Hit> RayCast(const engine::Ray& ray, float dist, std::uint32_t mask);
    static std::span<engine::Collider* const> OverlapSphere(const engine::Vec3& pos, float radius, std::uint32_t mask);

    // The first object with that tag that was met, by itself or by an object below it; null when there is none.
    static engine::SceneObject* GetTransformOfNearestHit(std::span<const engine::Hit> hits, std::string_view tagname);
    static engine::SceneObject* RayCastContextAction(const engine::Ray& ray, std::uint32_t mask,
                                                     std::string_view tagname);

private:
    static bool IsHeld(const CollisionParam& param, engine::Hit& raycastHit);
};
}
