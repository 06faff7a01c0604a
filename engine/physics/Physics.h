#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/math/Ray.h"
#include "engine/math/Vectors.h"

namespace engine {

class Collider;
class SceneObject;

struct Hit {
    engine::Collider* Collider = nullptr;
    Vec3 Point{0};
    Vec3 Normal{0};
    float Distance = 0;
};

// What stands where: queries against all active colliders whose layer is in `mask`, triggers included. Results go into
// the caller's array, nearest first, ties in the order of creation; the count stops at the array's length.
class Physics {
public:
    Physics();
    ~Physics();
    static Physics& Current();

    int RayCast(const Ray& ray, float distance, std::uint32_t mask, std::span<Hit> hits);
    int OverlapSphere(const Vec3& centre, float radius, std::uint32_t mask, std::span<Collider*> colliders);

    // Moves a capsule, given by the centres of its two ends. What it touches at the start is reported at distance 0.
    int SweepCapsule(const Vec3& a, const Vec3& b, float radius, const Vec3& direction, float distance,
                     std::uint32_t mask, std::span<Hit> hits);

    void TellContacts();  // called by the App after each physics step

private:
    friend class Collider;
    void Add(Collider& collider);
    void Remove(Collider& collider);
    void Update(Collider& collider);

    struct Space;
    std::unique_ptr<Space> _space;
};
}
