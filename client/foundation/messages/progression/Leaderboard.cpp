#include "messages/progression/Leaderboard.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(LeaderboardContent, UserId, At, Damage)
REFLECT(Leaderboard, Contents)
REFLECT(GetPunchMachineLeaderboard, EntityId, Tile)
REFLECT(PunchMachineLeaderboards, RegionRecentLeaderboard, RegionTotalLeaderboard, GlobalLeaderboard, MyScore)
REFLECT_EMPTY(GetPunchMachineCost)
}
