#pragma once

#include "core/GameSystem.h"

// The recipes and blueprints that the player knows.
class RecipeSystem : public GameSystem<RecipeSystem> {};
