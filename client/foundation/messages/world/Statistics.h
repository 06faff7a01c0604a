#pragma once

#include <cstdint>
#include <string>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Ability.h"

namespace Messages {

struct GetStatistics {
    REFLECTED_MESSAGE(2039)
};

// How far a character has come, and what it is able to do.
struct Statistics {
    engine::OrderedMap<Shared::Ability::Basic, std::int32_t> BasicAbilities;
    engine::OrderedMap<Shared::Ability::Derived, std::int32_t> DerivedsAbilities;
    std::int32_t Level = 0;
    std::int32_t Exp = 0;
    engine::OrderedMap<std::string, float> Modifiers;
    REFLECTED_MESSAGE(2040)
};

struct GetReturnerInfo {
    REFLECTED_MESSAGE(3450983)
};

// Whether the player counts as one who has come back after a long time. Worth asking again after `Until`.
struct ReturnerInfo {
    bool IsReturner = false;
    double Since = 0;
    double Until = 0;
    REFLECTED_MESSAGE(9439833)
};
}
