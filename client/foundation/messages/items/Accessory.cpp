/*
 * Reflects the accessory messages, two of which have no fields.
 */
#include "messages/items/Accessory.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(GetAttachableAccessories)
REFLECT(AttachableAccessories, Accessories)
REFLECT(AttachAccessory, AccessoryId)
REFLECT_EMPTY(ResetAccessory)
}
