#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/buildings/Artifact.h"
#include "messages/buildings/Tag.h"
#include "messages/items/Performance.h"
#include "net/ServerText.h"
#include "shared/Artifact.h"

namespace Messages {

// A building that was made an item, to be placed again elsewhere. `LookNames` tells the material of each of its parts.
struct ArtifactCapsule {
    std::string EntityId;
    std::string BlueprintId;
    std::int32_t ArtifactLevel = 0;
    std::vector<Tag> Tags;
    std::vector<Messages::Performance> Performance;
    ArtifactDisplay Display;
    ArtifactState State;
    engine::OrderedMap<std::string, OptionalServerText> LookNames;
    REFLECTED_MESSAGE(3550)
};

// One of the buildings in a package.
struct PackedArtifact {
    std::string EntityId;
    std::string BlueprintId;
    std::int32_t ArtifactLevel = 0;
    std::vector<Tag> Tags;
    std::vector<Messages::Performance> Performance;
    ArtifactDisplay Display;
    ArtifactState State;
    engine::OrderedMap<std::string, OptionalServerText> LookNames;
    REFLECTED
};

// An item that holds several buildings.
struct ArtifactPackage {
    std::int32_t Size = 0;
    Shared::Artifact::PackageStatus Status = Shared::Artifact::PackageStatus::Invalid;
    std::vector<PackedArtifact> Artifacts;
    REFLECTED_MESSAGE(3694)
};

// Asks what it costs to make a building a capsule.
struct GetCapsulatingCost {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(4022)
};

struct CapsulateArtifact {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(4020)
};

struct PlaceCapsulatedArtifact {
    std::string ItemId;
    Point2 Tile;
    Shared::Artifact::Rotation Rotation = Shared::Artifact::Rotation::Invalid;
    REFLECTED_MESSAGE(4021)
};
}
