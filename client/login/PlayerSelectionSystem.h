#pragma once

#include "core/GameSystem.h"

// The characters of the account, and the change between them.
class PlayerSelectionSystem : public GameSystem<PlayerSelectionSystem> {
public:
    static inline int PlayerSlotIndex = 0;  // of the character that the player has chosen
};
