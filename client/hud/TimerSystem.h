#pragma once

#include "core/GameSystem.h"

// Actions that take their time.
class TimerSystem : public GameSystem<TimerSystem> {};
