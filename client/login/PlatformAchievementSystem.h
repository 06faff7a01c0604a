#pragma once

#include "core/GameSystem.h"

// Achievements that the device's platform keeps.
class PlatformAchievementSystem : public GameSystem<PlatformAchievementSystem> {};
