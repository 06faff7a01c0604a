#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Battle {

// What the button of an action set shows.
enum class ActionState { Invalid = -1, NotLearned = 0, Hidden = 1, Grayed = 2, Cooling = 3, Activated = 4 };
REFLECTED_ENUM(ActionState)

// What an action set is for. The one of group `Normal` is the attack that repeats by itself.
enum class ActionGroup {
    Invalid = -1,
    ClientSided = 0,
    Normal = 1,
    Counter = 2,
    Guard = 3,
    ActiveAction = 4,
    Tackle = 5,
    Additional = 6,
    Count = 7,
};
REFLECTED_ENUM(ActionGroup)

// The shape of an attacked area.
enum class DamageType { Invalid = -1, Melee = 0, CircularArea = 1, RectangularArea = 2, Ranged = 3 };
REFLECTED_ENUM(DamageType)

enum class DamageResult {
    Invalid = -1,
    Hit = 0,
    Guarded = 1,
    Dodged = 2,
    Missed = 3,
    Evaded = 4,
    Countered = 5,
    AutoGuarded = 6,
    AutoDodged = 7,
    AutoCountered = 8,
};
REFLECTED_ENUM(DamageResult)

enum class BodyPart { Invalid = -1, Auto = 0, Head = 1, Body = 2, Arm = 3, Leg = 4, Tail = 5, Back = 6, Count = 7 };
REFLECTED_ENUM(BodyPart)

// The side from which an attack comes.
enum class DamageDirection { Invalid = -1, Front = 0, Back = 1, Left = 2, Right = 3 };
REFLECTED_ENUM(DamageDirection)

// The kind of weapon that strikes, of animals too.
enum class AttackType {
    Invalid = -1,
    BareHands = 0,
    Dagger = 1,
    Sword = 2,
    Axe = 3,
    Blunt = 4,
    Spear = 5,
    Arrow = 6,
    Stone = 7,
    SmallTear = 8,
    LargeTear = 9,
    SmallBody = 10,
    LargeBody = 11,
    Bomb = 12,
    Chainsaw = 13,
    Demolition = 14,
    Count = 15,
};
REFLECTED_ENUM(AttackType)

// What else a hit does, as a set of flags.
enum class DamageEffects {
    None = 0,
    Critical = 1,
    KnockBack = 2,
    Blow = 4,
    Tamed = 8,
    CrossCounter = 16,
    Incapacitate = 64,
};
REFLECTED_ENUM(DamageEffects)
constexpr bool Has(DamageEffects effects, DamageEffects wanted) {
    return (static_cast<int>(effects) & static_cast<int>(wanted)) != 0;
}
}
