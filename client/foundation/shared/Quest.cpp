/*
 * Lists the states and types of quests and the states of score rewards for the engine's
 * reflection.
 */
#include "shared/Quest.h"

#include "engine/types/Reflect.h"

namespace Shared::Quest {

REFLECT_ENUM(QuestScoreRewardState, Invalid, NotAvailable, Available, Taken)
REFLECT_ENUM(QuestState, Invalid, NotActivated, WorkInProgress, ReachTheGoal, Finished)
REFLECT_ENUM(QuestType, Invalid, Daily, Weekly, Once, Returner)
}
