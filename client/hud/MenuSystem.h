#pragma once

#include "core/GameSystem.h"

// The menus, and what is new in them.
class MenuSystem : public GameSystem<MenuSystem> {};
