#include "buildings/Artifact.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(Artifact, ImmovableBase, FIELDS(), CALLS())
