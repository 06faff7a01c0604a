/*
 * Lists the fields by which a timeline names a building.
 */
#include "messages/buildings/ArtifactDigest.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(ArtifactDigest, PrototypeId, EntityId, RegionId, Tile)
}
