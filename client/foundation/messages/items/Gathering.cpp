/*
 * Registers the fields of the messages for gathering, its result, a lacking tool and the developer
 * requests.
 */
#include "messages/items/Gathering.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Collect, EntityId, Tile, GeneratorId, Level, ToolItemId)
REFLECT(Collected, Item, Result, ActionInfo, RanOut)
REFLECT(ToolNeeded, RecipeIds, Skills, TagNames, Tags)
REFLECT(Tool_Collectibles, Collectibles)
REFLECT(Tool_Collect, CollectibleId, GeneratorId)
}
