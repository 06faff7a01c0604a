#pragma once

#include <cstdint>
#include <string>

#include "engine/types/Reflected.h"
#include "net/ServerText.h"
#include "shared/System.h"

namespace Messages {

// The captured animal for which an item of reins stands.
struct Reins {
    std::uint16_t PetEntityType = 0;
    std::uint16_t VehicleEntityType = 0;
    OptionalServerText PetName;
    std::uint16_t Size = 0;
    std::uint16_t Capacity = 0;
    REFLECTED_MESSAGE(801)
};

// Comes with the reward for taming an animal.
struct TamingCompletedEffect {
    Shared::System::RewardEffect Type = Shared::System::RewardEffect::Invalid;
    std::string AnimalEntityId;
    int AnimalEntityType = 0;
    std::string ReinsId;
    REFLECTED_MESSAGE(812)
};
}
