/*
 * Lists the fields of material sources, generators and collectibles for the reflection.
 */
#include "gamedata/Sources.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(SlotSourceInfo, type, collectible_id, generator_id, recipe_id, recipe_id2, prototype_id, text)
REFLECT(GeneratorData, name)
REFLECT_MAP(GeneratorYaml)
REFLECT_MAP(CollectibleYaml)
}
