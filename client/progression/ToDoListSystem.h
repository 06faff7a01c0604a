#pragma once

#include "core/GameSystem.h"

// What the player has to do next, as the main screen lists it.
class ToDoListSystem : public GameSystem<ToDoListSystem> {};
