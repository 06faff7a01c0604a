/*
 * Reflects what tells of entities coming and going; DisappearEntities carries ids without entity
 * types.
 */
#include "messages/entities/DisappearEntity.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(DisappearEntity, EntityId, EntityType)
REFLECT(DisappearEntities, EntityIds)
REFLECT(AppearEntity, EntityId, EntityType)
REFLECT(AppearEntityOnTile, EntityId, EntityType, Tile)
REFLECT(Display, EntityId)
}
