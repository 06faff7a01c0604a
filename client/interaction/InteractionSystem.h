#pragma once

#include "core/GameSystem.h"

// What a touched thing offers, and the verb that the player picks.
class InteractionSystem : public GameSystem<InteractionSystem> {};
