#pragma once

#include "core/GameSystem.h"

// Leads through the prologue.
class PrologueGuideSystem : public GameSystem<PrologueGuideSystem> {};
