#pragma once

#include "core/GameSystem.h"

// What the player wears and wields.
class EquipSystem : public GameSystem<EquipSystem> {};
