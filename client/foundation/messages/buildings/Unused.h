/*
 * Declares structures for packing and unpacking buildings, for parts under construction, and for a
 * few estate and warphole matters. Those with `REFLECTED_MESSAGE` have a number of their own,
 * while those with plain `REFLECTED` have none.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Gauge.h"
#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "shared/Artifact.h"

// Structures that the servers know, but that nobody here sends or handles.
namespace Messages {

struct BuildingPart {
    // Keyed by string with a list of whole items each, the same shape as in `ArtifactMaterials`.
    engine::OrderedMap<std::string, std::vector<Item>> Materials;
    GaugePtr Progress;
    REFLECTED
};

struct StartPacking {
    std::int32_t Size = 0;
    REFLECTED_MESSAGE(3770)
};

struct FinishPacking {
    REFLECTED_MESSAGE(3771)
};

struct PackArtifact {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3772)
};

struct UnpackArtifact {
    std::string EntityId;
    Point2 Tile;
    // Stays `Invalid` until a rotation is set; `PackArtifact` has no such field.
    Shared::Artifact::Rotation Rotation = Shared::Artifact::Rotation::Invalid;
    REFLECTED_MESSAGE(3773)
};

struct OccupyGardenGrid {
    REFLECTED
};

struct EstateAccess {
    REFLECTED
};

struct AlreadyHaveEstate {
    REFLECTED_MESSAGE(2443)
};

struct GetClanEstateLicense {
    REFLECTED_MESSAGE(3697)
};

struct GetCargoWarpholeDefenseReward {
    REFLECTED_MESSAGE(3825)
};
}
