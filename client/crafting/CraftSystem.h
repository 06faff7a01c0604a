#pragma once

#include "core/GameSystem.h"

// Crafts, dyes and bleaches.
class CraftSystem : public GameSystem<CraftSystem> {};
