/*
 * Translates ground points between the servers' two coordinates and the scene's three. The
 * ground's `y` is the scene's z, and height is 0 on the way out.
 */
#include "core/WorldPosition.h"

#include "engine/text/Concat.h"

glm::vec2 WorldPosition::ToVector2() const {
    return {x, y};
}

glm::vec3 WorldPosition::ToVector3() const {
    return {x, 0, y};
}

std::string WorldPosition::ToString() const {
    return engine::Concat("<WorldPosition x=", x, " y=", y, ">");
}

glm::vec3 WorldPosition::ToClientPosition() const {
    return ToVector3() - SceneOrigin;
}

void WorldPosition::SetFromClientPosition(const glm::vec3& scenePosition) {
    // Undoes `ToClientPosition`, as long as `SceneOrigin` has not moved in between; the height is
    // dropped.
    const glm::vec3 world = scenePosition + SceneOrigin;
    x = world.x;
    y = world.z;
}
