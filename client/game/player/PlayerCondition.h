#pragma once

#include <functional>
#include <string>

#include "engine/events/Signal.h"

// What weariness and skills do to the way the player moves. Those who know about them say it here: FatigueSystem and
// StatisticsSystem.
struct PlayerCondition {
    static inline std::function<bool()> IsWornOut = [] { return false; };
    static inline std::function<float()> SwimmableDepthRatio = [] { return 0.0f; };  // of the deep water
    static inline std::string FatigueEffect;                                         // "hot", "cold" or none
    static inline engine::Signal<> FatigueEffectChanged;
};
