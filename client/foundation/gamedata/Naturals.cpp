/*
 * Lists the fields of Natural for reflection; its dictionary is registered as a map.
 */
#include "gamedata/Naturals.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(Natural, collectible_id, icon, sprite_names, name, additive, particle)
REFLECT_MAP(NaturalDict)
}
