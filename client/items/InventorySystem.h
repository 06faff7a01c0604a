#pragma once

#include "core/GameSystem.h"

// What the player carries, and the one container that is open.
class InventorySystem : public GameSystem<InventorySystem> {};
