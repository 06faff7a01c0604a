/*
 * Lists what a player can ride for the engine's reflection.
 */
#include "shared/Display.h"

#include "engine/types/Reflect.h"

namespace Shared::Display {

REFLECT_ENUM(BoardingOn, Invalid, None, Pet, AirBalloon, Vehicle)
}
