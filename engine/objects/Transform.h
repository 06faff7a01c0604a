#pragma once

#include <vector>

#include <glm/mat4x4.hpp>

#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"

namespace engine {

class SceneObject;

// Where an object is: its place, turn and size beside its parent, and in the world.
// The world is left-handed: y up, yaw 0 looks to +z and yaw 90 to +x.
class Transform {
public:
    explicit Transform(SceneObject& object) : _object(object) {}
    Transform(const Transform&) = delete;
    Transform& operator=(const Transform&) = delete;

    SceneObject& Object() const { return _object; }

    const Vec3& LocalPosition() const { return _position; }
    const Quat& LocalRotation() const { return _rotation; }
    const Vec3& LocalScale() const { return _scale; }
    void SetLocalPosition(const Vec3& position);
    void SetLocalRotation(const Quat& rotation);
    void SetLocalScale(const Vec3& scale);

    Vec3 Position() const { return Vec3(World()[3]); }
    Quat Rotation() const;
    Vec3 WorldScale() const;  // exact unless turned objects lie in unevenly scaled ones
    void SetPosition(const Vec3& position);
    void SetRotation(const Quat& rotation);

    // Degrees, turning about z, then x, then y.
    Vec3 LocalEulerAngles() const;
    void SetLocalEulerAngles(const Vec3& degrees);
    Vec3 EulerAngles() const;
    void SetEulerAngles(const Vec3& degrees);

    Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
    Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
    Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
    void LookAt(const Vec3& target, const Vec3& up = {0, 1, 0});

    Vec3 ToWorld(const Vec3& localPoint) const;
    Vec3 ToLocal(const Vec3& worldPoint) const;

    const glm::mat4& World() const;

    // Grows with every change of the local place; readers compare sums of it to find what moved.
    std::uint32_t Changes() const { return _changes; }

    // From now on, moves of this object are noted down for those that follow it, such as colliders.
    void Watch() { _isWatched = true; }
    static std::vector<Ref<SceneObject>>& WatchedMoves();

private:
    friend class SceneObject;
    void Changed();
    void MarkStale();
    const Transform* Parent() const;

    SceneObject& _object;
    Vec3 _position{0};
    Quat _rotation{1, 0, 0, 0};
    Vec3 _scale{1};
    std::uint32_t _changes = 0;
    bool _isWatched = false;
    mutable bool _isStale = true;
    mutable glm::mat4 _world{1};
};

Quat FromEulerAngles(const Vec3& degrees);
Vec3 ToEulerAngles(const Quat& rotation);
Quat LookRotation(const Vec3& forward, const Vec3& up = {0, 1, 0});
}
