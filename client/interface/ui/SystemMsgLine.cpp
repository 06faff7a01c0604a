/*
 * Registers the message screen for reflection as a UIBase without fields or calls of its own.
 */
#include "ui/SystemMsgLine.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(SystemMsgLine, UIBase, FIELDS(), CALLS())
