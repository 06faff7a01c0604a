/*
 * Names for reflection the fields of the touch request, of its answer and of the parts nested in
 * that answer.
 */
#include "messages/world/Touch.h"

#include "net/WireTypes.h"

namespace Messages {

// In `Touched` the parts from `Workbench` to `ReactingProp` are optional, while `Collectible` is
// always present.
REFLECT(Touch, EntityId, Tile, EntityType)
REFLECT(Dispenser, EntityId, Items)
REFLECT(Secured, EntityId, OwnerId)
REFLECT(ReactingProp, EntityId, RequiredTags, Count, Interaction)
REFLECT(Touched, EntityId, EntityName, PrototypeId, Level, Interactions, DisabledInteractions, AccessDeniedInteractions,
        Collectible, Workbench, Dispenser, Secured, ReactingProp)
}
