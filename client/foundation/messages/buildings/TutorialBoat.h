#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/buildings/Artifact.h"
#include "net/Pair.h"
#include "net/ServerText.h"

// The raft that new players build together to leave their first island.
namespace Messages {

// A group of players who build, and how many materials they have put into each slot.
struct TutorialSession {
    std::string SessionId;
    std::vector<std::string> Players;
    engine::OrderedMap<std::string, std::int32_t> Materials;
    REFLECTED
};

struct TutorialBoatSessions {
    std::vector<TutorialSession> Sessions;
    REFLECTED_MESSAGE(2308)
};

// The boat comes into view, like any building.
struct AppearTutorialBoat {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    Point2 Tile;
    Point2 Size;
    std::int32_t Height = 0;
    Shared::Artifact::Rotation Rotation = Shared::Artifact::Rotation::Invalid;
    ArtifactDisplay Display;
    Messages::Tags Tags;
    ArtifactState States;
    std::string FounderEntityId;
    TutorialBoatSessions Status;
    REFLECTED_MESSAGE(95)
};

struct ParticipateTutorialBoat {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2303)
};

struct PutMaterialsIntoTutorialBoat {
    std::string EntityId;
    Point2 Tile;
    engine::OrderedMap<std::string, std::vector<std::string>> Materials;
    REFLECTED_MESSAGE(2304)
};

// Who has put what into the boat, and how much of it.
struct TutorialBoatMaterialUpdated {
    std::string SessionId;
    std::optional<std::string> PlayerName;
    std::vector<Pair<OptionalServerText, std::int32_t>> Materials;
    REFLECTED_MESSAGE(2418)
};

struct DepartTutorial {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2306)
};

// Names the island to go to; the client asks for the journey with the same values.
struct DepartTutorialReady {
    std::string TargetRegionId;
    std::int32_t EntryPointOffset = 0;
    REFLECTED_MESSAGE(2305)
};

struct DepartTutorialFor {
    std::string TargetRegionId;
    std::int32_t EntryPointOffset = 0;
    REFLECTED_MESSAGE(2307)
};
}
