#pragma once

#include "core/GameSystem.h"

// What the player has found out.
class EncyclopediaSystem : public GameSystem<EncyclopediaSystem> {};
