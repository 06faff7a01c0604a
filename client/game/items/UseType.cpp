/*
 * Lists the enumerators of UseType for reflection, in their numeric order.
 */
#include "items/UseType.h"

#include "engine/types/Reflect.h"

namespace Logic::Item {

REFLECT_ENUM(UseType, None, Repair, Eat, Drink, Taming, Equip, UnEquip, Water, Place, Resurrection_Rewards, Ticket,
             TakeOut, PutIn, Drop, Play)
}
