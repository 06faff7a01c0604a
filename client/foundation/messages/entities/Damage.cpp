/*
 * Reflects hits, interactions and logs; a Damaged wraps the Damage with victim, attacker and time.
 */
#include "messages/entities/Damage.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Damage, Result, Value, Part, Direction, AttackType, Effects)
REFLECT(Damaged, VictimId, AttackerId, Damage, EventAt)
REFLECT(CombatInteraction, EntityId, TargetId, Details)
REFLECT(BattleLog, Log)
REFLECT(LivingLog, Log)
}
