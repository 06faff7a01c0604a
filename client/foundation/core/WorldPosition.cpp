#include "core/WorldPosition.h"

#include "engine/text/Concat.h"
#include "world/TerrainA6.h"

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
    return TerrainA6::WorldPositionToClientPosition(ToVector3());
}

void WorldPosition::SetFromClientPosition(const glm::vec3& scenePosition) {
    const glm::vec3 world = TerrainA6::ClientPositionToWorldPosition(scenePosition);
    x = world.x;
    y = world.z;
}
