#pragma once

#include "core/GameSystem.h"

// The battle that the player is in.
class CombatSystem : public GameSystem<CombatSystem> {};
