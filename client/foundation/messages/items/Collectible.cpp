/*
 * Registers with the reflection layer the fields of the messages about gatherable objects, from
 * asking for one to giving up a share.
 */
#include "messages/items/Collectible.h"

#include "net/WireTypes.h"

namespace Messages {

// Generator has no message number and travels inside Collectible.
REFLECT(Generator, Id, Level, Name, Icon, Amount, Effort, Duration, ToolRequirements, Enabled)
REFLECT(GetCollectible, EntityId, Tile)
REFLECT(Collectible, EntityId, CollectibleId, Size, Generators, CriticalGenerator)
REFLECT(CollectibleChanged, EntityId)
REFLECT(CollectibleDisplay, EntityId, DistributableEntities)
REFLECT(GiveUpDistribution, EntityId, Tile)
}
