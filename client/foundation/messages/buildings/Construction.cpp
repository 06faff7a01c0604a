/*
 * Names the fields of the messages that take a building from a claimed site through materials,
 * estimate and construction to completion, and also of those for demolition and capsules.
 */
#include "messages/buildings/Construction.h"

#include "net/WireTypes.h"

namespace Messages {

// `ArtifactMaterials` carries whole items, while `PutMaterialsIntoArtifact` and `EstimateBuild`
// carry only strings under the same kind of key.
REFLECT(OccupyArtifactSite, Tile, Size, BlueprintId, Rotation, ModularEntityId)
REFLECT(Occupied, EntityId, TileX, TileY)
REFLECT(GetArtifact, EntityId, Tile)
REFLECT(ArtifactMaterials, EntityId, Materials)
REFLECT(PutMaterialsIntoArtifact, EntityId, Tile, Materials)
REFLECT(EstimateBuild, EntityId, Tile, ToolId, Materials)
REFLECT(BuildEstimation, Level, Durability, Tags, UnrevealedRareTagCount)
REFLECT(BuildArtifact, EntityId, Tile, ToolItemId)
REFLECT(ArtifactBuilt, EntityId, BuilderId)
REFLECT(CompleteArtifact, EntityId, Tile)
REFLECT(ArtifactCompleted, EntityId)
REFLECT(DestructArtifact, EntityId, Tile)
REFLECT(Destructing, Duration, ToolType)
REFLECT(ArtifactPlaced, Tile, Size)
REFLECT(ArtifactCapsulated, Tile, Size)
}
