/*
 * Names for reflection the fields of the requests about discovered biomes and animals, of their
 * answers and of the distances.
 */
#include "messages/world/Discovery.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(GetDiscoveryInfo, TemplateId)
REFLECT(DiscoveryInfo, TemplateId, BiocomNames, AnimalTypes)
REFLECT(DiscoverAnimal, EntityId)
REFLECT(GetDiscoveryRates, TemplateIds)
REFLECT(DiscoveryRates, Rates)
REFLECT(GetDiscoverDistances, RegionId)
REFLECT(DiscoverDistances, PoiDistances, HoiDistances)
}
