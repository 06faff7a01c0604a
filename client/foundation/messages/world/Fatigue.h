#pragma once

#include <optional>
#include <string>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Survival.h"

namespace Messages {

// How fast each cause tires the player now, and how the body shows it.
struct FatigueVelocities {
    engine::OrderedMap<Shared::Survival::FatigueCategory, float> Velocities;
    std::optional<std::string> FatigueEffect;
    REFLECTED_MESSAGE(318)
};
}
