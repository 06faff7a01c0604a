#pragma once

#include "core/GameSystem.h"

// The player's tribe, and what is known of others.
class ClanSystem : public GameSystem<ClanSystem> {};
