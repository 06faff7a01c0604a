#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/WorldPosition.h"
#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"
#include "shared/Battle.h"

namespace Messages {

// An attack will strike an area at `AttackTime`. Lengths are in world units, angles in degrees.
struct AttackAlerted {
    std::string EntityId;
    double EventAt = 0;
    double AttackTime = 0;
    Shared::Battle::DamageType DamageType = Shared::Battle::DamageType::Invalid;
    std::optional<float> Radius;
    std::optional<engine::Vec2> RectSizeHalves;
    std::optional<WorldPosition> Center;
    std::optional<float> Yaw;
    std::optional<engine::Vec2> Angles;  // where a sector begins and ends, counted from `Yaw`
    REFLECTED_MESSAGE(3928)
};

struct SelectAttackDirection {
    Shared::Battle::DamageDirection Direction = Shared::Battle::DamageDirection::Invalid;
    REFLECTED_MESSAGE(2428)
};

struct AttackDirectionSelected {
    std::string EntityId;
    double EventAt = 0;
    std::vector<Shared::Battle::DamageDirection> Directions;
    REFLECTED_MESSAGE(3793)
};
}
