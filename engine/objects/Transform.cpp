/*
 * Holds place, turn and scale beside the parent and derives the world matrix from them only when
 * it is read. A setter that really changes something raises the counter and marks this transform
 * and those below it stale; World then rebuilds from the parent's matrix and caches the result.
 * World-space setters convert into the parent's space and go through the local ones. The free
 * functions at the end convert between angles, directions and quaternions.
 */
#include "engine/objects/Transform.h"

#include <cmath>
#include <glm/gtc/quaternion.hpp>
#include <glm/gtx/quaternion.hpp>
#include <glm/mat3x3.hpp>

#include "engine/objects/SceneObject.h"

namespace engine {

const Transform* Transform::Parent() const {
    return _object.Parent() ? &_object.Parent()->Place() : nullptr;
}

void Transform::Changed() {
    ++_changes;
    MarkStale();
}

std::vector<Ref<SceneObject>>& Transform::WatchedMoves() {
    static std::vector<Ref<SceneObject>> moves;
    return moves;
}

// A stale transform has stale children already.
void Transform::MarkStale() {
    if (_isStale)
        return;
    _isStale = true;
    // Noted only on the step from fresh to stale: ten moves without a read of World in between
    // leave one entry.
    if (_isWatched)
        WatchedMoves().emplace_back(&_object);
    for (SceneObject* child : _object.Children())
        child->Place().MarkStale();
}

const glm::mat4& Transform::World() const {
    if (_isStale) {
        // Scaling the columns of the rotation and then setting the last one applies scale first,
        // then turn, then position.
        glm::mat4 local = glm::mat4_cast(_rotation);
        local[0] *= _scale.x;
        local[1] *= _scale.y;
        local[2] *= _scale.z;
        local[3] = Vec4(_position, 1);
        const Transform* parent = Parent();
        // Reading the parent refreshes it first, so a fresh transform never lies below a stale
        // one. MarkStale relies on this when it stops early.
        _world = parent ? parent->World() * local : local;
        _isStale = false;
    }
    return _world;
}

void Transform::SetLocalPosition(const Vec3& position) {
    if (position == _position)
        return;
    _position = position;
    Changed();
}

void Transform::SetLocalRotation(const Quat& rotation) {
    if (rotation == _rotation)
        return;
    _rotation = rotation;
    Changed();
}

void Transform::SetLocalScale(const Vec3& scale) {
    if (scale == _scale)
        return;
    _scale = scale;
    Changed();
}

Quat Transform::Rotation() const {
    Quat rotation = _rotation;
    for (const Transform* parent = Parent(); parent; parent = parent->Parent())
        rotation = parent->_rotation * rotation;
    return rotation;
}

Vec3 Transform::WorldScale() const {
    // Undoing the world rotation leaves the scale on the diagonal, with its sign: a local scale of
    // -1 on a root reads as -1.
    const glm::mat3 turned = glm::mat3_cast(glm::conjugate(Rotation())) * glm::mat3(World());
    return {turned[0][0], turned[1][1], turned[2][2]};
}

void Transform::SetPosition(const Vec3& position) {
    const Transform* parent = Parent();
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

void Transform::SetRotation(const Quat& rotation) {
    const Transform* parent = Parent();
    // The parent's turn is taken off from the left: under a parent at yaw 90, a wanted yaw of 120
    // becomes a local 30. Normalizing keeps rounding errors from adding up.
    SetLocalRotation(parent ? glm::normalize(glm::conjugate(parent->Rotation()) * rotation) : rotation);
}

Vec3 Transform::LocalEulerAngles() const {
    return ToEulerAngles(_rotation);
}
void Transform::SetLocalEulerAngles(const Vec3& degrees) {
    SetLocalRotation(FromEulerAngles(degrees));
}
Vec3 Transform::EulerAngles() const {
    return ToEulerAngles(Rotation());
}
void Transform::SetEulerAngles(const Vec3& degrees) {
    SetRotation(FromEulerAngles(degrees));
}

void Transform::LookAt(const Vec3& target, const Vec3& up) {
    const Vec3 forward = target - Position();
    // A target at the object's own position gives no direction, so the rotation stays.
    if (glm::dot(forward, forward) > 0)
        SetRotation(LookRotation(forward, up));
}

Vec3 Transform::ToWorld(const Vec3& localPoint) const {
    return Vec3(World() * Vec4(localPoint, 1));
}

Vec3 Transform::ToLocal(const Vec3& worldPoint) const {
    return Vec3(glm::inverse(World()) * Vec4(worldPoint, 1));
}

Quat FromEulerAngles(const Vec3& degrees) {
    const Vec3 radians = glm::radians(degrees);
    return glm::angleAxis(radians.y, Vec3(0, 1, 0)) * glm::angleAxis(radians.x, Vec3(1, 0, 0)) *
           glm::angleAxis(radians.z, Vec3(0, 0, 1));
}

Vec3 ToEulerAngles(const Quat& rotation) {
    const glm::mat3 matrix = glm::mat3_cast(rotation);
    const auto within360 = [](float degrees) { return degrees < 0 ? degrees + 360 : degrees; };
    const float sine = -matrix[2][1];
    Vec3 radians;
    // Pitch 90, yaw 30, roll 10 comes back as 90, 20, 0, which is the same turn. The branch also
    // keeps asin away from a sine that rounding has pushed above 1.
    if (std::abs(sine) > 0.99999f) {  // straight up or down: yaw and roll turn about the same axis
        radians = {std::copysign(glm::half_pi<float>(), sine), std::atan2(-matrix[0][2], matrix[0][0]), 0};
    } else {
        // asin gives a pitch from -90 to 90, so -30 is returned as 330, and a pitch of 120 comes
        // back as 60 with yaw and roll of 180.
        radians = {std::asin(sine), std::atan2(matrix[2][0], matrix[2][2]), std::atan2(matrix[0][1], matrix[1][1])};
    }
    const Vec3 degrees = glm::degrees(radians);
    return {within360(degrees.x), within360(degrees.y), within360(degrees.z)};
}

Quat LookRotation(const Vec3& forward, const Vec3& up) {
    const Vec3 z = glm::normalize(forward);
    Vec3 x = glm::cross(up, z);
    // When forward runs along up, the cross product vanishes and has no direction to normalize, so
    // a fixed x axis stands in. Forward itself must not be zero; LookAt checks that.
    x = glm::dot(x, x) > 1e-12f ? glm::normalize(x) : Vec3(1, 0, 0);
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}
}
