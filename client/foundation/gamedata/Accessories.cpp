/*
 * Lists for reflection the fields of an accessory and the table that holds them.
 */
#include "gamedata/Accessories.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(Accessory, Id, Model, Name, Description, Type)
REFLECT_MAP(Accessories)
}
