/*
 * Reflects drawn points and the PlayerDrawLine that carries a list of them.
 */
#include "messages/entities/Drawing.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(DrawLineBase, Position, Time)
REFLECT(PlayerDrawLine, PlayerId, DrawCommands)
}
