#pragma once

#include <string>

#include "core/Point2.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Names an object that stands in the world: a building, a workbench, something to gather from.
struct PropKey {
    std::string EntityId;
    Point2 Tile;
    REFLECTED
};
}
