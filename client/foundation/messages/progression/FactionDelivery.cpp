#include "messages/progression/FactionDelivery.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(ItemTodoCondition, TagId, PrototypeId, CollectibleId, GeneratorId, ItemLevel)
REFLECT(GetFactionDeliveryCondition, Target, FactionType)
REFLECT(FactionDeliveryCondition, FactionType, Condition, Count)
REFLECT(DeliverItems, EntityId, Tile, FactionType, ItemIds)
}
