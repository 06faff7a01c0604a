#pragma once

#include <cstdint>
#include <string>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Battle.h"

namespace Messages {

struct Damage {
    Shared::Battle::DamageResult Result = Shared::Battle::DamageResult::Invalid;
    int Value = 0;
    Shared::Battle::BodyPart Part = Shared::Battle::BodyPart::Invalid;
    Shared::Battle::DamageDirection Direction = Shared::Battle::DamageDirection::Invalid;
    Shared::Battle::AttackType AttackType = Shared::Battle::AttackType::Invalid;
    Shared::Battle::DamageEffects Effects = Shared::Battle::DamageEffects::None;
    REFLECTED
};

// A player, an animal, a pet or a building is hit at `EventAt`.
struct Damaged {
    std::string VictimId;
    std::string AttackerId;
    Messages::Damage Damage;
    double EventAt = 0;
    REFLECTED_MESSAGE(12)
};

// What one entity does to another without hurting it, such as "look_at" or "hold".
struct CombatInteraction {
    std::string EntityId;
    std::string TargetId;
    engine::OrderedMap<std::string, std::int64_t> Details;
    REFLECTED_MESSAGE(23)
};

struct BattleLog {
    std::string Log;
    REFLECTED_MESSAGE(2043)
};

struct LivingLog {
    std::string Log;
    REFLECTED_MESSAGE(2059)
};
}
