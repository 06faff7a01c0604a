#pragma once

#include <string>

#include "engine/types/OrderedMap.h"
#include "shared/Battle.h"

namespace Yaml {
struct ActionSet;
}

namespace Logic::Combat {

// How an action flashes when it is reserved.
enum class EfxType { Invalid = 0, Attack = 1, Defense = 2, Util = 3 };
REFLECTED_ENUM(EfxType)

// Something that the player can do in a fight. The server says whether he has learned it and how it stands now.
struct Action {
    Action(std::string id, const Yaml::ActionSet& row);

    std::string Id;
    Shared::Battle::ActionGroup ActionGroup;
    std::string Name;
    std::string Icon;
    std::string Description;
    engine::OrderedMap<std::string, float> Conditions;  // what it costs, by gauge
    Combat::EfxType EfxType;

    bool IsLearned = false;
    float RequiredStamina = 0;
    Shared::Battle::ActionState State = Shared::Battle::ActionState::NotLearned;
    double Since = 0;  // server times of the state
    double Until = 0;

    void InitDynamicValue();  // as before the server has told
    bool IsAutoAction() const { return ActionGroup == Shared::Battle::ActionGroup::Normal; }  // it repeats by itself
};
}
