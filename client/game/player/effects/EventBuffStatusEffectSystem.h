#pragma once

#include "core/GameSystem.h"
#include "player/effects/IStatusEffectSystem.h"

// The effects that events grant the player.
class EventBuffStatusEffectSystem : public GameSystem<EventBuffStatusEffectSystem>, public IStatusEffectSystem {
protected:
    bool Takes(bool isService) const override { return isService; }
};
