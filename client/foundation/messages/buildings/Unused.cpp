/*
 * Names the fields of the structures in the header; six of the ten are empty and use
 * `REFLECT_EMPTY`.
 */
#include "messages/buildings/Unused.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(BuildingPart, Materials, Progress)
REFLECT(StartPacking, Size)
REFLECT_EMPTY(FinishPacking)
REFLECT(PackArtifact, EntityId, Tile)
REFLECT(UnpackArtifact, EntityId, Tile, Rotation)
REFLECT_EMPTY(OccupyGardenGrid)
REFLECT_EMPTY(EstateAccess)
REFLECT_EMPTY(AlreadyHaveEstate)
REFLECT_EMPTY(GetClanEstateLicense)
REFLECT_EMPTY(GetCargoWarpholeDefenseReward)
}
