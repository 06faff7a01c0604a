#pragma once

#include "core/GameSystem.h"

namespace Logic {

// How fast the player tires, and of what.
class FatigueSystem : public GameSystem<FatigueSystem> {};
}
