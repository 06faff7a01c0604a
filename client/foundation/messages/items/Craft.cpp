/*
 * Registers the field lists of the crafting messages: the request, its estimate and the outcomes.
 */
#include "messages/items/Craft.h"

#include "net/WireTypes.h"

namespace Messages {

// ActionInfo has no message number of its own; Crafted carries it as a field.
REFLECT(ActionInfo, ActionLevel, PotentialLevel, RelatedCategory, SuccessRatio, RelatedAbility)
REFLECT(Craft, RecipeId, Materials, ToolItemId, Workbench)
REFLECT(EstimateCraft, RecipeId, Materials, ToolItemId, Workbench)
REFLECT(CraftEstimation, PrototypeId, Level, Name, Durability, Tags, UnrevealedRareTagCount, ModifiableCount,
        SuccessRate)
REFLECT(Crafted, Result, ActionInfo, Items)
REFLECT(CraftStartedOnWorkbench, EntityId, Duration)
REFLECT_EMPTY(CraftFailed)
}
