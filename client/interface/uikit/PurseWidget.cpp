/*
 * Registers PurseWidget for reflection as an engine component without fields or calls.
 */
#include "uikit/PurseWidget.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(PurseWidget, engine::Component, FIELDS(), CALLS())
