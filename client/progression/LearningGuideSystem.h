#pragma once

#include "core/GameSystem.h"

namespace Logic {

// The goals of the learning guide.
class LearningGuideSystem : public GameSystem<LearningGuideSystem> {};
}
