/*
 * Lists the fields of the messages that turn a building into an item, hold several in a package
 * and place one again.
 */
#include "messages/buildings/Capsule.h"

#include "net/WireTypes.h"

namespace Messages {

// The first two lists match because the structs share their fields, though only `ArtifactCapsule`
// has a message number.
REFLECT(ArtifactCapsule, EntityId, BlueprintId, ArtifactLevel, Tags, Performance, Display, State, LookNames)
REFLECT(PackedArtifact, EntityId, BlueprintId, ArtifactLevel, Tags, Performance, Display, State, LookNames)
REFLECT(ArtifactPackage, Size, Status, Artifacts)
REFLECT(GetCapsulatingCost, EntityId, Tile)
REFLECT(CapsulateArtifact, EntityId, Tile)
REFLECT(PlaceCapsulatedArtifact, ItemId, Tile, Rotation)
}
