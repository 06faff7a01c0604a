/*
 * Names the fields of the battle messages: entering and leaving, choosing a policy, changes of
 * target or mood, running away and striking back.
 */
#include "messages/entities/Battle.h"

#include "net/WireTypes.h"

namespace Messages {

// Most notices begin with `EntityId` and `EventAt`. They repeat these fields instead of deriving
// from `BattleNotification`, so a change there does not reach them.
REFLECT(EnterBattle, EntityId, Tile)
REFLECT_EMPTY(ExitBattle)
REFLECT_EMPTY(ResumeBattle)
REFLECT(PolicyInfo, Id, Level)
REFLECT(BattleBegun, EntityId, EventAt, EnemyId, PolicyInfos, StartDamaged)
REFLECT(BattleLeaving, EntityId, EventAt)
REFLECT(BattleEnded, EntityId, EventAt)
REFLECT(MergeBattleBegun, EntityId, EventAt)
REFLECT(MergeBattleEnded, EntityId, EventAt)
REFLECT(BattleNotification, EntityId, EventAt)
REFLECT(ChangePolicy, Policy)
REFLECT(PolicyChanged, EntityId, EventAt, PolicyName, Runaway, UseDirection)
REFLECT(TargetChanged, EntityId, EventAt, TargetId)
REFLECT(TensionChanged, EntityId, EventAt, TensionChangedText, RenderEffects)
REFLECT(RunawayTimerStarted, EntityId, EventAt, EnemyId, TimeRemains)
REFLECT(RunawaySucceeded, EntityId, EventAt, EnemyId)
REFLECT(WaitForAttack, EnemyId, EventAt)
REFLECT_EMPTY(RequestAttack)
}
