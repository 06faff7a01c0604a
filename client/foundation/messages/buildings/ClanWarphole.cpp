/*
 * Lists the fields of the messages about clan warpholes: the battle, the fee and its proceeds, and
 * occupying one.
 */
#include "messages/buildings/ClanWarphole.h"

#include "net/WireTypes.h"

namespace Messages {

// `ClanBattle` and `ClanBattleReward` have numbers of their own but are also nested in
// `ClanCargoWarphole`.
REFLECT(ClanBattle, Cycle, CycleSince, CycleUntil, CycleProtectionUntil, TunerCount, TunerStrength)
REFLECT(ClanBattleReward, TaxRate, TotalTax, ReceivableTax)
REFLECT(ClanCargoWarphole, Location, OccupiedAt, OccupiedUntil, UnoccupiedBy, MaxDefensedDays, BattleInfo, RewardInfo)
REFLECT(OccupyCargoWarphole, EntityId, Tile)
REFLECT(SetCargoWarpholeTaxRate, Rate)
REFLECT_EMPTY(CargoWarpholeTaxToClanFund)
}
