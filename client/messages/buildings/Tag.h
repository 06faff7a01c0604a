#pragma once

#include <cstdint>
#include <string>

#include "engine/types/Reflected.h"

namespace Messages {

// What an item or a building is good for, and how well.
struct Tag {
    std::string Id;
    std::int32_t Level = 0;
    REFLECTED
};
}
