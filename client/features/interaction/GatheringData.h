#pragma once

#include <memory>
#include <string>
#include <vector>

#include "messages/items/Collectible.h"

namespace InteractionData {

// One resource that the target yields. Menus and the waiting list share it; the server's news change it in place.
struct GatheringData : Messages::Generator {
    bool IsCritical = false;  // a rare find
    bool IsValid = true;      // the server still names it
};
using GatheringDataPtr = std::shared_ptr<GatheringData>;
}
