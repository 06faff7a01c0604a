/*
 * Reflects movement data, which nests: a Move holds Movements, and each of these holds a path of
 * Locations.
 */
#include "messages/entities/Movement.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Location, Position, Yaw, Time, Floor, Height)
REFLECT(Movement, MotionName, MotionOption, PlaybackRate, RotSpeed, Path)
REFLECT(Move, EntityId, Movements)
REFLECT_EMPTY(Depart)
REFLECT_EMPTY(Dashed)
REFLECT(MoveCommandBase, Position, Direction, Time)
}
