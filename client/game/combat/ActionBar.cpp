/*
 * Registers the abstract screen type without reflected fields or calls.
 */
#include "combat/ActionBar.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ActionBar, UIBase, FIELDS(), CALLS())
