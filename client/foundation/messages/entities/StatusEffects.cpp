/*
 * Reflects status effects in three levels: an entity's list, its effects and their details.
 */
#include "messages/entities/StatusEffects.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(EffectDetail, Type, Key, Value)
REFLECT(StatusEffect, Id, EffectId, Level, Since, Until, Stacked, NameGettext, Effects)
REFLECT(StatusEffects, EntityId, _StatusEffects)
REFLECT_EMPTY(GetStatusEffects)
}
