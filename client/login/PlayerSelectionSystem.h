#pragma once

#include "core/GameSystem.h"

// The characters of the account, and the change between them.
class PlayerSelectionSystem : public GameSystem<PlayerSelectionSystem> {};
