/*
 * Lists the difficulties and the eight ground directions for the engine's reflection.
 */
#include "shared/Etc.h"

#include "engine/types/Reflect.h"

namespace Shared::Etc {

REFLECT_ENUM(Difficulty, Invalid, Easy, Normal, Hard)
REFLECT_ENUM(Direction, Invalid, SouthWest, SouthEast, NorthWest, NorthEast, West, South, East, North)
}
