/*
 * Registers the portrait's type and name for reflection, without calls.
 */
#include "social/ActorPart.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ActorPart, engine::Component, FIELDS(_portraitType, _portraitName), CALLS())
