#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

namespace Messages {

// Whatever features keep for a player on the server. All of it arrives with the welcome; items are written one by one.
struct Storage {
    engine::OrderedMap<std::string, std::vector<std::uint8_t>> Data;
    REFLECTED_MESSAGE(2299)
};

struct SetStorageItem {
    std::string Key;
    std::vector<std::uint8_t> Value;
    REFLECTED_MESSAGE(2302)
};

// Nobody sends or handles these two.
struct GetStorageItem {
    std::string Key;
    REFLECTED_MESSAGE(2301)
};

struct StorageItem {
    std::string Key;
    std::vector<std::uint8_t> Value;
    REFLECTED_MESSAGE(2300)
};
}
