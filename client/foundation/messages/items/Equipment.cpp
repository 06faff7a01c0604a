/*
 * Registers the fields of the messages that fetch, show and change what is worn per preset.
 */
#include "messages/items/Equipment.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(EquipmentSlot, ItemSlots, IsLocked, UnlockSince, UnlockUntil, TitleId)
REFLECT(Equipments, CurrentType, Presets)
REFLECT_EMPTY(GetEquipments)
REFLECT(Equip, SlotName, SlotType, ItemId, Action)
REFLECT(ChangeEquipSlotType, SlotType)
}
