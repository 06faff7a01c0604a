#pragma once

#include "core/GameSystem.h"

namespace Logic {

// The player's skills.
class SkillSystem : public GameSystem<SkillSystem> {};
}
