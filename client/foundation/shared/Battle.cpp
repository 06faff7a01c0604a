/*
 * Lists the enumerators of combat for the engine's reflection: single choices through
 * `REFLECT_ENUM`, and the one set of flags through `REFLECT_FLAGS`.
 */
#include "shared/Battle.h"

#include "engine/types/Reflect.h"

namespace Shared::Battle {

// `Count` is listed like the other names in three of these enums, so code that walks the names has
// to leave it out along with `Invalid`.
REFLECT_ENUM(ActionState, Invalid, NotLearned, Hidden, Grayed, Cooling, Activated)
REFLECT_ENUM(ActionGroup, Invalid, ClientSided, Normal, Counter, Guard, ActiveAction, Tackle, Additional, Count)
REFLECT_ENUM(DamageType, Invalid, Melee, CircularArea, RectangularArea, Ranged)
REFLECT_ENUM(DamageResult, Invalid, Hit, Guarded, Dodged, Missed, Evaded, Countered, AutoGuarded, AutoDodged,
             AutoCountered)
REFLECT_ENUM(BodyPart, Invalid, Auto, Head, Body, Arm, Leg, Tail, Back, Count)
REFLECT_ENUM(DamageDirection, Invalid, Front, Back, Left, Right)
REFLECT_ENUM(AttackType, Invalid, BareHands, Dagger, Sword, Axe, Blunt, Spear, Arrow, Stone, SmallTear, LargeTear,
             SmallBody, LargeBody, Bomb, Chainsaw, Demolition, Count)
REFLECT_FLAGS(DamageEffects, None, Critical, KnockBack, Blow, Tamed, CrossCounter, Incapacitate)
}
