/*
 * Registers the list of clips for reflection, so it can be read by name.
 */
#include "assets/AnimationClipResource.h"

#include "engine/types/Reflect.h"

REFLECT(AnimationClipResource, Clips)
