/*
 * Lists the enumerators of abilities and of their modifiers for the engine's reflection; the
 * numbers stay in the header.
 */
#include "shared/Ability.h"

#include "engine/types/Reflect.h"

namespace Shared::Ability {

// A name's place in a list is not its number: `Attack` is the eleventh derived ability after
// `Invalid`, yet its value is 100.
REFLECT_ENUM(Basic, Invalid, Strength, Charisma, Dexterity, Agility, Endurance, Will, Intelligence, Perception)
REFLECT_ENUM(Derived, Invalid, MaxHealth, Dodge, Defense, MaxEnergy, FatigueCaution, FatigueDanger, FatigueMax,
             KnockBackResistance, BlowResistance, GuardProtection, Attack, Accuracy, Critical, CounterPower,
             AttackRating, Gathering, Mining, Weaponcraft, Armorcraft, Tailor, Smith, Cook, Furnishing, Construction,
             Farming, HidingPower, Swimming, MaxModularSize, PoiSearchingTime, PoiDiscoverRange, TamingPower,
             Butchering, Handicraft, Disassembling, MaxTamingPet, HeatResistant, ColdResistant, HumidResistant,
             ScorchingSunResistant, GaleResistant, SnowstormResistant)
REFLECT_ENUM(IncreaseType, Invalid, Amount, Ratio)
REFLECT_ENUM(ApplyType, Invalid, Add, Replace)
}
