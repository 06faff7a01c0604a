#pragma once

#include "core/GameSystem.h"

// The island market.
class MarketSystem : public GameSystem<MarketSystem> {};
