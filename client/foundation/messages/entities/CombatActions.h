#pragma once

#include <string>
#include <vector>

#include "core/WorldPosition.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Battle.h"

// The action sets of the player's action bar. All times are server times in seconds.
namespace Messages {

struct ActionAvailability {
    bool Available = false;
    float Stamina = 0;  // that using the action set needs
    REFLECTED
};

// The player's action sets, in the order of their buttons.
struct Actions {
    engine::OrderedMap<std::string, ActionAvailability> ActionSetAvailabilities;
    REFLECTED_MESSAGE(315)
};

struct GetActions {
    REFLECTED_MESSAGE(2015)
};

struct ActionStatus {
    std::string Id;
    Shared::Battle::ActionState State = Shared::Battle::ActionState::Invalid;
    double Since = 0;
    double Until = 0;
    REFLECTED
};

struct ActivatedActions {
    std::string EntityId;
    double EventAt = 0;
    std::vector<ActionStatus> Actions;
    REFLECTED_MESSAGE(3867)
};

// Asks for an action set, or for a movement, a target, a place to hold or a chase, which have names of their own.
struct ReserveAction {
    std::string ActionSet;
    std::string EntityId;  // of the new target
    WorldPosition Pos;
    bool CancelMove = false;
    REFLECTED_MESSAGE(600)
};

struct ActionReserved {
    std::string EntityId;
    double EventAt = 0;
    std::string ActionSetId;
    std::string ActionId;
    std::string EfxType;  // "Attack", "Defense" or "Util"
    double Until = 0;
    REFLECTED_MESSAGE(3791)
};

struct ActionBegun {
    std::string ActionSetId;
    double Since = 0;
    double Until = 0;
    double CooldownUntil = 0;
    REFLECTED_MESSAGE(609)
};

struct ActiveActionCanceled {
    double CanceledAt = 0;
    REFLECTED_MESSAGE(602)
};

struct ActiveActionUsed {
    std::string ActionSetId;
    std::string ActionId;
    double UsedAt = 0;
    double CooldownUntil = 0;
    REFLECTED_MESSAGE(603)
};

// An action that answers an attack by itself stands by until `Until`.
struct ReactiveActionStandby {
    std::string ActionSetId;
    std::string ActionId;
    double Since = 0;
    double Until = 0;
    double CooldownUntil = 0;
    REFLECTED_MESSAGE(604)
};

struct ReactiveActionActivated {
    double ActivatedAt = 0;
    REFLECTED_MESSAGE(605)
};

// When the attack that repeats by itself is ready again.
struct AttackCoolTimeUpdated {
    double Until = 0;
    REFLECTED_MESSAGE(610)
};
}
