#pragma once

#include "core/GameSystem.h"

// Estates and what may be done on them.
class EstateSystem : public GameSystem<EstateSystem> {};
