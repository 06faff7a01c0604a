#pragma once

#include "core/GameSystem.h"

namespace Logic {

// The season and its rewards.
class SeasonSystem : public GameSystem<SeasonSystem> {};
}
