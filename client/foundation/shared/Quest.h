/*
 * Numbers how far quests and their score rewards have come, and how often a quest is offered;
 * `QuestType` has no 3.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Quest {

enum class QuestScoreRewardState { Invalid = -1, NotAvailable = 0, Available = 1, Taken = 2 };
REFLECTED_ENUM(QuestScoreRewardState)

enum class QuestState { Invalid = -1, NotActivated = 0, WorkInProgress = 1, ReachTheGoal = 2, Finished = 3 };
REFLECTED_ENUM(QuestState)

enum class QuestType { Invalid = -1, Daily = 0, Weekly = 1, Once = 2, Returner = 4 };
REFLECTED_ENUM(QuestType)
}
