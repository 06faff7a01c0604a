/*
 * Names for reflection the fields of the messages that report, count and look up places on an
 * island.
 */
#include "messages/world/PointOfInterest.h"

#include "net/WireTypes.h"

namespace Messages {

// The first two lists name the same five fields but belong to separate types, so a field added to
// one does not reach the other.
REFLECT(PointOfInterest, Tile, Type, Icon, Title, EntityType)
REFLECT(ExplorePOI, Tile, Type, Icon, Title, EntityType)
REFLECT(GetExploredPOIs, RegionId)
REFLECT(ExploredPOIs, POIs)
REFLECT(GetPOICount, RegionId)
REFLECT(POICount, PortCount, WarpholeCount, CraterCount)
REFLECT(RequestNearestPOI, Type, Tile)
REFLECT(NearestPOI, Type, Tile)
}
