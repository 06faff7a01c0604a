#pragma once

#include "core/GameSystem.h"

namespace Logic {

// The party that the player belongs to.
class PartySystem : public GameSystem<PartySystem> {};
}
