/*
 * Lists for the engine's reflection the enumerators that tell the state, wear, turn and packing of
 * buildings and the fitness of plants.
 */
#include "shared/Artifact.h"

#include "engine/types/Reflect.h"

namespace Shared::Artifact {

REFLECT_ENUM(BuildingState, Invalid, Occupied, Built, Completed)
REFLECT_ENUM(Condition, Invalid, Normal, Old, Worn, Broken)
REFLECT_ENUM(Rotation, Invalid, None, Quarter, Half, ThreeQuarter)
REFLECT_ENUM(Fitness, Invalid, Bad, Normal, Good, Excelent)
REFLECT_ENUM(PackageStatus, Invalid, Packing, Sealed, Unpacking)
}
