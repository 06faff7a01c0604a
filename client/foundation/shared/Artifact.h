#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Artifact {

enum class BuildingState { Invalid = -1, Occupied = 0, Built = 1, Completed = 2 };
REFLECTED_ENUM(BuildingState)

// The wear that a building shows.
enum class Condition { Invalid = -1, Normal = 0, Old = 1, Worn = 2, Broken = 3 };
REFLECTED_ENUM(Condition)

// How far a building is turned, in quarter turns.
enum class Rotation { Invalid = -1, None = 0, Quarter = 1, Half = 2, ThreeQuarter = 3 };
REFLECTED_ENUM(Rotation)

// How well a plant suits the biome that it grows in.
enum class Fitness { Invalid = -1, Bad = 0, Normal = 1, Good = 2, Excelent = 3 };
REFLECTED_ENUM(Fitness)

// How far a package of buildings for a removal is.
enum class PackageStatus { Invalid = -1, Packing = 0, Sealed = 1, Unpacking = 2 };
REFLECTED_ENUM(PackageStatus)
}
