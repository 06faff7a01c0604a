#pragma once

#include <string>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "net/ServerText.h"

namespace Messages {

// What an item can do: numbers and words under one name and icon.
struct Performance {
    std::string Id;
    OptionalServerText Name;
    std::string Icon;
    engine::OrderedMap<std::string, float> Nums;
    engine::OrderedMap<std::string, std::string> Strs;
    REFLECTED
};
}
