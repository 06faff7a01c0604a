#pragma once

#include <string>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

namespace Logic::PlayGuide::ClickTarget {

// What the guide hand does in one phase of a task.
struct Parameter {
    std::string id;  // a path of the interface, or what the player has to choose there
    std::string param;
    float rotate = 0;  // degrees
    float x = 0;       // how far beside the target
    float y = 0;
    REFLECTED
};

using Parameters = engine::OrderedMap<std::string, Parameter>;  // by phase
}
