#pragma once

#include "core/GameSystem.h"

namespace Logic {

// The player's quests.
class QuestSystem : public GameSystem<QuestSystem> {};
}
