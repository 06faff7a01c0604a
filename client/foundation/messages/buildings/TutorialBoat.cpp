/*
 * Lists the fields of the messages about the shared boat: its sessions, its appearance, joining,
 * adding materials and departing.
 */
#include "messages/buildings/TutorialBoat.h"

#include "net/WireTypes.h"

namespace Messages {

// A session counts its materials per slot, whereas `PutMaterialsIntoTutorialBoat` lists strings
// per slot.
REFLECT(TutorialSession, SessionId, Players, Materials)
REFLECT(TutorialBoatSessions, Sessions)
REFLECT(AppearTutorialBoat, EntityId, EntityType, Tile, Size, Height, Rotation, Display, Tags, States, FounderEntityId,
        Status)
REFLECT(ParticipateTutorialBoat, EntityId, Tile)
REFLECT(PutMaterialsIntoTutorialBoat, EntityId, Tile, Materials)
REFLECT(TutorialBoatMaterialUpdated, SessionId, PlayerName, Materials)
REFLECT(DepartTutorial, EntityId, Tile)
REFLECT(DepartTutorialReady, TargetRegionId, EntryPointOffset)
REFLECT(DepartTutorialFor, TargetRegionId, EntryPointOffset)
}
