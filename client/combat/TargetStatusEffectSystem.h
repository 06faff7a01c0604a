#pragma once

#include "core/GameSystem.h"

// The status effects of the player's target.
class TargetStatusEffectSystem : public GameSystem<TargetStatusEffectSystem> {};
