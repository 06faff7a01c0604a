#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"

namespace Messages {

// What an item or a building is good for, and how well.
struct Tag {
    std::string Id;
    std::int32_t Level = 0;
    REFLECTED
};

// All tags of a building.
struct Tags {
    std::string EntityId;
    std::vector<Tag> _Tags;
    REFLECTED_MESSAGE(313)
};
}
