/*
 * Lists the fields of the attack warning and of choosing a direction.
 */
#include "messages/entities/Attack.h"

#include "net/WireTypes.h"

namespace Messages {

// The fields from `Radius` to `Angles` are optional in the header.
REFLECT(AttackAlerted, EntityId, EventAt, AttackTime, DamageType, Radius, RectSizeHalves, Center, Yaw, Angles)
REFLECT(SelectAttackDirection, Direction)
REFLECT(AttackDirectionSelected, EntityId, EventAt, Directions)
}
