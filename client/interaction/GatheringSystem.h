#pragma once

#include "core/GameSystem.h"

// Gathering from plants, rocks and what else grows on the island.
class GatheringSystem : public GameSystem<GatheringSystem> {};
