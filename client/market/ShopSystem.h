#pragma once

#include "core/GameSystem.h"

// The shop and the player's purchases.
class ShopSystem : public GameSystem<ShopSystem> {};
