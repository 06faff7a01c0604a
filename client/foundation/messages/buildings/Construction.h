#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "shared/Artifact.h"

// From the site to the finished building. Materials are listed by the slot of the blueprint that they fill.
namespace Messages {

// Claims a site. `ModularEntityId` is the house in which it lies, if any.
struct OccupyArtifactSite {
    Point2 Tile;
    Point2 Size;
    std::string BlueprintId;
    Shared::Artifact::Rotation Rotation = Shared::Artifact::Rotation::Invalid;
    std::string ModularEntityId;
    REFLECTED_MESSAGE(2057)
};

struct Occupied {
    std::string EntityId;
    std::int32_t TileX = 0;
    std::int32_t TileY = 0;
    REFLECTED_MESSAGE(301)
};

// Asks for the materials on a site.
struct GetArtifact {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2018)
};

struct ArtifactMaterials {
    std::string EntityId;
    engine::OrderedMap<std::string, std::vector<Item>> Materials;
    REFLECTED_MESSAGE(2091)
};

struct PutMaterialsIntoArtifact {
    std::string EntityId;
    Point2 Tile;
    engine::OrderedMap<std::string, std::vector<std::string>> Materials;
    REFLECTED_MESSAGE(2092)
};

// Asks what would come of building with this tool and these materials.
struct EstimateBuild {
    std::string EntityId;
    Point2 Tile;
    std::string ToolId;
    engine::OrderedMap<std::string, std::vector<std::string>> Materials;
    REFLECTED_MESSAGE(2414)
};

struct BuildEstimation {
    std::int32_t Level = 0;
    float Durability = 0;
    engine::OrderedMap<std::string, std::int32_t> Tags;
    std::int32_t UnrevealedRareTagCount = 0;
    REFLECTED_MESSAGE(2415)
};

struct BuildArtifact {
    std::string EntityId;
    Point2 Tile;
    std::string ToolItemId;
    REFLECTED_MESSAGE(2090)
};

struct ArtifactBuilt {
    std::string EntityId;
    std::string BuilderId;
    REFLECTED_MESSAGE(2093)
};

struct CompleteArtifact {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2094)
};

struct ArtifactCompleted {
    std::string EntityId;
    REFLECTED_MESSAGE(2095)
};

struct DestructArtifact {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2051)
};

// How many seconds the demolition takes, with bare hands or a tool for one (1) or two hands (2).
struct Destructing {
    float Duration = 0;
    std::uint8_t ToolType = 0;
    REFLECTED_MESSAGE(2007)
};

// A building was put in its place out of a capsule.
struct ArtifactPlaced {
    Point2 Tile;
    Point2 Size;
    REFLECTED_MESSAGE(3641)
};

// A building that stood here was made a capsule.
struct ArtifactCapsulated {
    Point2 Tile;
    Point2 Size;
    REFLECTED_MESSAGE(3640)
};
}
