/*
 * Registers AnimationClipResource for reflection, with Clips as its listed field.
 */
#include "render/animation/AnimationClipResource.h"

#include "engine/types/Reflect.h"

REFLECT(AnimationClipResource, Clips)
