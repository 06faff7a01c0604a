/*
 * Messages for drawing water, drinking and washing; only drawing names an item, the tool.
 */
#pragma once

#include <string>

#include "engine/types/Reflected.h"

namespace Messages {

// Fills a container.
struct DrawWater {
    std::string ToolItemId;
    REFLECTED_MESSAGE(3493)
};

struct DrinkWater {
    REFLECTED_MESSAGE(3492)
};

struct WashBody {
    REFLECTED_MESSAGE(3494)
};
}
