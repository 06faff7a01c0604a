/*
 * Decides whether a body's pose is worth updating; without a current viewer the answer is no.
 */
#include "render/bones/IPosedBody.h"

#include <glm/geometric.hpp>

#include "engine/objects/SceneObject.h"
#include "world/Viewer.h"

bool IsPoseNoticed(const IPosedBody& body, float cullDistance) {
    const Viewer* viewer = Viewer::Current();
    return viewer && body.WillBeRendered() &&
           glm::distance(viewer->CurrentPosition(), body.CurrentPosition()) <= cullDistance;
}
