#pragma once

#include "combat/IStatusEffectSystem.h"
#include "core/GameSystem.h"

// The effects that events grant the player.
class EventBuffStatusEffectSystem : public GameSystem<EventBuffStatusEffectSystem>, public IStatusEffectSystem {
protected:
    bool Takes(bool isService) const override { return isService; }
};
