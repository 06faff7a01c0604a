#include "messages/progression/Faction.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(Faction, Type, Point, Level, AvailableAt, PointBefore)
REFLECT_EMPTY(GetFactions)
REFLECT(Factions, _Factions, DailyMissionAvailableAt)
REFLECT(ActivateFaction, Faction)
REFLECT(ReportFactionProp, EntityId, EntityType, Tile)
}
