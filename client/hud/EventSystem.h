#pragma once

#include "core/GameSystem.h"

namespace Logic {

// Events with their calendars.
class EventSystem : public GameSystem<EventSystem> {};
}
