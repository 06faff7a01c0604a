#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Ability {

// The abilities that a character grows in.
enum class Basic {
    Invalid = -1,
    Strength = 0,
    Charisma = 1,
    Dexterity = 2,
    Agility = 3,
    Endurance = 4,
    Will = 5,
    Intelligence = 6,
    Perception = 7,
};
REFLECTED_ENUM(Basic)

// An ability whose value follows from the basic ones, from skills and from equipment.
enum class Derived {
    Invalid = -1,
    MaxHealth = 0,
    Dodge = 1,
    Defense = 2,
    MaxEnergy = 3,
    FatigueCaution = 4,
    FatigueDanger = 5,
    FatigueMax = 6,
    KnockBackResistance = 7,
    BlowResistance = 8,
    GuardProtection = 9,
    Attack = 100,
    Accuracy = 101,
    Critical = 102,
    CounterPower = 103,
    AttackRating = 104,
    Gathering = 204,
    Mining = 206,
    Weaponcraft = 210,
    Armorcraft = 211,
    Tailor = 215,
    Smith = 216,
    Cook = 217,
    Furnishing = 218,
    Construction = 219,
    Farming = 220,
    HidingPower = 231,
    Swimming = 233,
    MaxModularSize = 234,
    PoiSearchingTime = 235,
    PoiDiscoverRange = 236,
    TamingPower = 237,
    Butchering = 238,
    Handicraft = 239,
    Disassembling = 240,
    MaxTamingPet = 303,
    HeatResistant = 310,
    ColdResistant = 311,
    HumidResistant = 312,
    ScorchingSunResistant = 313,
    GaleResistant = 314,
    SnowstormResistant = 315,
};
REFLECTED_ENUM(Derived)

// How a modifier counts: by an amount, or by a share.
enum class IncreaseType { Invalid = -1, Amount = 0, Ratio = 1 };
REFLECTED_ENUM(IncreaseType)

enum class ApplyType { Invalid = -1, Add = 0, Replace = 1 };
REFLECTED_ENUM(ApplyType)
}
