#pragma once

#include <string>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

namespace Logic {

// How fast the player tires, and of what.
class FatigueSystem : public GameSystem<FatigueSystem> {
public:
    std::string FatigueEffect;  // "hot", "cold" or another one; empty for none
    engine::Signal<> FatigueEffectChanged;
};
}
