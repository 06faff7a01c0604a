/*
 * Reflects the lasting effects of an entity and the single particle effect.
 */
#include "messages/entities/Effects.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(VisualEffects, EntityId, Effects, SkinEffect)
REFLECT(ParticleEffect, EntityId, Path, Bone, Follow)
}
