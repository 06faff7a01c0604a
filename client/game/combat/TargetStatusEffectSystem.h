#pragma once

#include "combat/IStatusEffectSystem.h"
#include "core/GameSystem.h"

// The status effects of the player's target.
class TargetStatusEffectSystem : public GameSystem<TargetStatusEffectSystem>, public IStatusEffectSystem {
public:
    void ClearStatusEffectList();

    void OnFirstFrame() override;
};
