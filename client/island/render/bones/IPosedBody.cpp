#include "render/bones/IPosedBody.h"

#include <glm/geometric.hpp>

#include "engine/objects/SceneObject.h"
#include "player/PlayerBehavior.h"

bool IsPoseNoticed(const IPosedBody& body, float cullDistance) {
    const PlayerBehavior* local = PlayerBehavior::LocalPlayer;
    return local && body.WillBeRendered() &&
           glm::distance(local->CurrentPosition(), body.CurrentPosition()) <= cullDistance;
}
