/*
 * Lists the fields of a building's looks and of the message that brings looks and state together.
 */
#include "messages/buildings/Artifact.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(ArtifactDisplay, EntityId, Condition, Color, Parts, Textures, Decorations, AddOns, Crop, PetEntityTypes, Effect,
        Yaw)
REFLECT(AppearArtifact, EntityId, EntityType, Tile, Size, Height, Rotation, Display, Tags, States, FounderEntityId)
}
