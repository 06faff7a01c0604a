#include "messages/progression/ClanResearch.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(GetAvailableResearch, EntityId, Tile)
REFLECT(AvailableResearch, ResearchList)
REFLECT(ClanResearch, ResearchId, Until, CooltimeUntil, LabEntityId)
REFLECT_EMPTY(GetClanResearch)
REFLECT(ClanResearchList, ResearchList)
REFLECT(StartClanResearch, EntityId, Tile, Id)
}
