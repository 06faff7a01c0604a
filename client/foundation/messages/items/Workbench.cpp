#include "messages/items/Workbench.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Crafting, Id, RecipeId, Since, Duration, SkipCost)
REFLECT(CraftedResult, Id, Items)
REFLECT(Workbench, EntityId, Capacity, Craftings, Crafteds)
REFLECT(GetWorkbench, EntityId, Tile)
REFLECT(CancelCrafting, EntityId, Tile, CraftingId)
REFLECT(SkipEntrustedCraft, EntityId, Tile, CraftingId)
}
