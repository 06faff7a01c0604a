#pragma once

#include "core/GameSystem.h"

// Repairs items and buildings.
class RepairSystem : public GameSystem<RepairSystem> {};
