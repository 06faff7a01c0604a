/*
 * Registers the talk screen with the engine's reflection, with no fields or calls.
 */
#include "hud/TalkWindow.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(TalkWindow, UIBase, FIELDS(), CALLS())
