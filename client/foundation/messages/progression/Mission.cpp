#include "messages/progression/Mission.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(MissionToDo, Id, Type, Label, Order, Progress, GoalCount, Tooltip, Destination)
REFLECT(MissionBonusReward, Rewards, LeftCount, MaxCount, ValidUntil)
REFLECT(Mission, Id, RegionId, Faction, Subject, Description, Todos, Reward, BonusReward, StartedAt, TimeLimit)
REFLECT_EMPTY(GetMissions)
REFLECT(MissionInfos, Missions, MissionActivatesAt, RecommendFailReasons, ShuffleCount, ShuffleAt)
REFLECT(RecommendMissions, EntityId, Tile)
REFLECT(AcceptMission, EntityId, Tile, MissionId)
REFLECT(CancelMission, MissionId)
REFLECT(ShuffleMission, EntityId, Tile, FactionType)
REFLECT(GetRechargeShuffleCost, FactionType)
REFLECT(RechargeMissionShuffleCount, EntityId, Tile)
REFLECT(GetRecommendMissionCost, FactionType)
REFLECT(RecommendMissionImmediately, EntityId, Tile, FactionType)
REFLECT_EMPTY(MissionNotAcceptable)
REFLECT(CheckSequenceMissionCleared, MissionId)
REFLECT(SequenceMissionCleared, MissionId, Cleared)
}
