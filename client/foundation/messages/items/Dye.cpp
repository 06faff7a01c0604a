/*
 * Registers the fields of the dye and bleach requests, the same four names for each.
 */
#include "messages/items/Dye.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Dye, Channel, Materials, ToolItemId, Workbench)
REFLECT(EstimateDye, Channel, Materials, ToolItemId, Workbench)
REFLECT(Bleach, Channel, Materials, ToolItemId, Workbench)
REFLECT(EstimateBleach, Channel, Materials, ToolItemId, Workbench)
}
