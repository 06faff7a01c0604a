/*
 * Reads the target's position afresh at each call, so it follows movement.
 */
#include "interaction/InteractionObject.h"

#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"

engine::Vec3 InteractionObject::Position() const {
    return _target ? _target->Place().Position() : engine::Vec3(0);
}
