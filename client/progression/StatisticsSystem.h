#pragma once

#include "core/GameSystem.h"

// The player's level, abilities and titles.
class StatisticsSystem : public GameSystem<StatisticsSystem> {};
