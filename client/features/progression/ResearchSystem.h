#pragma once

#include "core/GameSystem.h"

namespace Logic {

// What tribes research.
class ResearchSystem : public GameSystem<ResearchSystem> {};
}
