#pragma once

#include "core/GameSystem.h"

// Turns what the player does with the device into commands.
class InputSystem : public GameSystem<InputSystem> {};
