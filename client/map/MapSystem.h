#pragma once

#include "core/GameSystem.h"

// What the player knows of the island.
class MapSystem : public GameSystem<MapSystem> {};
