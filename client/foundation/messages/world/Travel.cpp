/*
 * Names for reflection the fields of the requests for routes and voyages and of the routes that
 * answer them.
 */
#include "messages/world/Travel.h"

#include "net/WireTypes.h"

namespace Messages {

// `Routes` is a type that sorts routes by role and template, but in `RecommendedStableRegions` it
// is a field with a plain list.
REFLECT(GetRoutes, EntityId, Tile)
REFLECT(Route, RegionId, Price)
REFLECT(Routes, _Routes)
REFLECT(TravelByRegion, EntityId, Tile, RegionId)
REFLECT(TravelByRegionTemplate, EntityId, Tile, RegionTemplateId)
REFLECT(Withdraw, EntityId, Tile)
REFLECT(RecommendRegion, EntityId, Tile, Role, TemplateId)
REFLECT_EMPTY(RecommendStableRegions)
REFLECT(RecommendedStableRegions, Routes)
REFLECT(TravelToStableRegion, RegionId)
}
