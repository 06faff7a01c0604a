/*
 * Passes on the place and the sprite of the natural object that it serves.
 */
#include "world/NaturalComponent.h"

#include "engine/objects/SceneObject.h"
#include "world/NaturalObject.h"

engine::Vec3 NaturalComponent::Position() const {
    return Natural.Place().Position();
}

KSprite* NaturalComponent::KSprite() const {
    return Natural.KSprite;
}
