#pragma once

#include "core/GameSystem.h"

// Islands and the ways between them.
class ExploreSystem : public GameSystem<ExploreSystem> {};
