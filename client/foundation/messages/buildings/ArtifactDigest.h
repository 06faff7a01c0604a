#pragma once

#include <string>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Names a building in a timeline.
struct ArtifactDigest {
    std::string PrototypeId;
    std::string EntityId;
    std::string RegionId;
    Point2 Tile;
    REFLECTED
};
}
