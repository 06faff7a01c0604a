/*
 * Registers the listener component for reflection, without fields or calls.
 */
#include "engine/ui/TouchHandler.h"

#include "engine/objects/ReflectComponent.h"

namespace engine::ui {

REFLECT_COMPONENT(EventListener, Component, FIELDS(), CALLS())
}
