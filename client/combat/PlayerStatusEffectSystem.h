#pragma once

#include "core/GameSystem.h"

// The status effects of the player.
class PlayerStatusEffectSystem : public GameSystem<PlayerStatusEffectSystem> {};
