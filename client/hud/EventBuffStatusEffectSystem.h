#pragma once

#include "core/GameSystem.h"

// The effects that events grant.
class EventBuffStatusEffectSystem : public GameSystem<EventBuffStatusEffectSystem> {};
