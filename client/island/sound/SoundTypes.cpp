/*
 * Makes the path of a clip known to reflection, and builds positions that follow an object.
 */
#include "sound/SoundTypes.h"

#include "engine/objects/SceneObject.h"
#include "engine/types/Reflect.h"

REFLECT(AudioClipType, Path)

SoundPosition SoundPosition::Chase(engine::SceneObject* target, const engine::Vec3& offset) {
    return {Type::ChaseObject, offset, target};
}
