#pragma once

#include "core/GameSystem.h"

// The best at the punching machine.
class PunchingLeaderboardSystem : public GameSystem<PunchingLeaderboardSystem> {};
