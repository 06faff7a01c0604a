#pragma once

#include "core/GameSystem.h"

// The rescue of players who have fallen.
class CPRSystem : public GameSystem<CPRSystem> {};
