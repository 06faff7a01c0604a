#pragma once

#include "core/GameSystem.h"

// The island on which players begin.
class TutorialIslandSystem : public GameSystem<TutorialIslandSystem> {};
