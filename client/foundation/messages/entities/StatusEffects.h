#pragma once

#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "net/ServerText.h"
#include "shared/StatusEffect.h"

namespace Messages {

struct EffectDetail {
    Shared::StatusEffect::EffectType Type = Shared::StatusEffect::EffectType::Invalid;
    std::string Key;  // what is changed: the name of a gauge, of a kind of fatigue or of a modifier
    float Value = 0;
    REFLECTED
};

struct StatusEffect {
    std::string Id;
    std::string EffectId;  // of its template in the design data
    int Level = 0;
    double Since = 0;  // server times in seconds
    double Until = 0;
    int Stacked = 0;
    OptionalServerText NameGettext;
    std::vector<EffectDetail> Effects;
    REFLECTED
};

// All status effects that now lie on an entity.
struct StatusEffects {
    std::string EntityId;
    std::vector<StatusEffect> _StatusEffects;
    REFLECTED_MESSAGE(317)
};

struct GetStatusEffects {
    REFLECTED_MESSAGE(2016)
};
}
