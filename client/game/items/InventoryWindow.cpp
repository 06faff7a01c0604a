/*
 * Registers InventoryWindow as a UIBase component, with no reflected fields or calls.
 */
#include "items/InventoryWindow.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(InventoryWindow, UIBase, FIELDS(), CALLS())
