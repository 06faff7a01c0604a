#pragma once

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

// The battle that the player is in. The server runs it; this is the client's picture of it.
class CombatSystem : public GameSystem<CombatSystem> {
public:
    enum class State { None, Battle, Leaving, Waiting };

    static inline bool DamageLogEnabled = false, AttackAlertEnabled = false;
    bool CombatMode = false;
    State CombatState = State::None;
    engine::Signal<bool> ChangedCombatMode;
    engine::Signal<State> CombatStateChanged;
    engine::Signal<> TargetChanged;
};
