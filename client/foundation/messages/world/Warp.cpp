/*
 * Names for reflection the fields of the warp requests and of the costs.
 */
#include "messages/world/Warp.h"

#include "net/WireTypes.h"

namespace Messages {

// `WarpCost` and `Warp` both name the destination by its `Tile`.
REFLECT_EMPTY(GetWarpCosts)
REFLECT_EMPTY(GetWarpBackCost)
REFLECT(WarpCost, Tile, Cost, Prohibited)
REFLECT(WarpCosts, Costs)
REFLECT(Warp, Tile)
REFLECT_EMPTY(WarpBack)
REFLECT_EMPTY(WarpToPort)
}
