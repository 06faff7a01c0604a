/*
 * Lists the fields for drawing on message boards and for renaming buildings.
 */
#include "messages/buildings/Scribble.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(ScribbleContent, Type, Data, Scribbler)
REFLECT(Scribble, EntityId, Tile, Type, Data)
REFLECT(Rename, EntityId, Tile, Name, PrevName, IsFirstRename)
}
