#pragma once

#include "core/GameSystem.h"

// The player's standing with the factions, and their missions.
class FactionSystem : public GameSystem<FactionSystem> {};
