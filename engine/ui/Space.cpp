/*
 * Carries points and matrices from one object's space to another's, and tells which of two objects
 * comes first in the hierarchy. Conversions climb from the one object to the nearest that holds
 * both and go down to the other, so transforms above that one are not applied. Null stands for the
 * space around the topmost objects.
 */
#include "engine/ui/Space.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

#include "engine/objects/SceneObject.h"

namespace engine::ui {

namespace {

int DepthOf(const SceneObject* object) {
    int depth = 0;
    for (; object; object = object->Parent())
        ++depth;
    return depth;
}

const SceneObject* NearestAboveBoth(const SceneObject* a, const SceneObject* b) {
    int depthOfA = DepthOf(a);
    int depthOfB = DepthOf(b);
    for (; depthOfA > depthOfB; --depthOfA)
        a = a->Parent();
    for (; depthOfB > depthOfA; --depthOfB)
        b = b->Parent();
    // Both are equally deep now, so objects without a common ancestor reach null together.
    while (a != b) {
        a = a->Parent();
        b = b->Parent();
    }
    return a;
}

constexpr Quat Unturned{1, 0, 0, 0};

Vec3 ToParent(const Transform& place, const Vec3& point) {
    const Vec3 scaled = point * place.LocalScale();
    return place.LocalPosition() + (place.LocalRotation() == Unturned ? scaled : place.LocalRotation() * scaled);
}

// Undoes ToParent in reverse order: with a position of 10 and a scale of 2, 4 goes up to 18 and
// comes back as 4. An axis scaled to 0 gives 0 instead of a division by it.
Vec3 FromParent(const Transform& place, const Vec3& point) {
    const Vec3 moved = point - place.LocalPosition();
    const Vec3 turned = place.LocalRotation() == Unturned ? moved : glm::conjugate(place.LocalRotation()) * moved;
    const Vec3& scale = place.LocalScale();
    return {scale.x != 0 ? turned.x / scale.x : 0, scale.y != 0 ? turned.y / scale.y : 0,
            scale.z != 0 ? turned.z / scale.z : 0};
}

// The recursion reaches the top first, as the outermost transform must be undone before those
// within it. `from` must be `to` or lie above it.
Vec3 Down(const SceneObject* from, const SceneObject* to, const Vec3& point) {
    return from == to ? point : FromParent(to->Place(), Down(from, to->Parent(), point));
}

glm::mat4 MatrixUp(const SceneObject* from, const SceneObject* above) {
    glm::mat4 matrix{1};
    for (; from != above; from = from->Parent()) {
        const Transform& place = from->Place();
        glm::mat4 local = place.LocalRotation() == Unturned ? glm::mat4(1) : glm::mat4_cast(place.LocalRotation());
        local[0] *= place.LocalScale().x;
        local[1] *= place.LocalScale().y;
        local[2] *= place.LocalScale().z;
        local[3] = Vec4(place.LocalPosition(), 1);
        // The outer transform goes on the left, so it is applied after those already gathered.
        matrix = local * matrix;
    }
    return matrix;
}
}

Vec3 Convert(const Vec3& point, const SceneObject* from, const SceneObject* to) {
    const SceneObject* meeting = NearestAboveBoth(from, to);
    Vec3 risen = point;
    for (; from != meeting; from = from->Parent())
        risen = ToParent(from->Place(), risen);
    return Down(meeting, to, risen);
}

bool IsBefore(const SceneObject& first, const SceneObject& second) {
    const SceneObject* a = &first;
    const SceneObject* b = &second;
    if (a->Parent() == b->Parent())  // so it is nearly always
        return a->SiblingIndex() < b->SiblingIndex();
    const int depthOfA = DepthOf(a);
    const int depthOfB = DepthOf(b);
    // At most one of these two loops runs, and it lifts the deeper object to the other's level.
    for (int i = depthOfB; i < depthOfA; ++i)
        a = a->Parent();
    for (int i = depthOfA; i < depthOfB; ++i)
        b = b->Parent();
    // One lies within the other, and the outer one comes first.
    if (a == b)
        return depthOfA < depthOfB;
    while (a->Parent() != b->Parent()) {
        a = a->Parent();
        b = b->Parent();
    }
    return a->SiblingIndex() < b->SiblingIndex();
}

glm::mat4 MatrixBetween(const SceneObject* from, const SceneObject* to) {
    const SceneObject* meeting = NearestAboveBoth(from, to);
    const glm::mat4 up = MatrixUp(from, meeting);
    // Going down needs an inverse, so no scale between `to` and the meeting point may be 0;
    // Convert can cope with that.
    return to == meeting ? up : glm::inverse(MatrixUp(to, meeting)) * up;
}
}
