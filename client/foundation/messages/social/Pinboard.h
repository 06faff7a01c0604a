#pragma once

#include <string>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Writes a line on the region's pinboard, through the pinboard building at the tile.
struct WriteToRegionPinboard {
    std::string EntityId;
    Point2 Tile;
    std::string PlayerId;
    std::string Content;
    REFLECTED_MESSAGE(584793)
};
}
