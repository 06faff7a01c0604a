#pragma once

#include "core/GameSystem.h"
#include "player/effects/IStatusEffectSystem.h"

// The status effects of the player's target.
class TargetStatusEffectSystem : public GameSystem<TargetStatusEffectSystem>, public IStatusEffectSystem {
public:
    void ClearStatusEffectList();

    void OnFirstFrame() override;
};
