#pragma once

#include "engine/types/Reflected.h"
#include "shared/Faction.h"

// Who leads the player, or gives him a quest.
enum class NPCType {
    Optimistic,
    Chief,
    TheFirm,
    ChlorophylForum,
    ChamberOfPioneer,
    TheCommittee,
    Lama,
    Concierge,
    Compi,
    RescueTf,
    Unknown,
};
REFLECTED_ENUM(NPCType)

NPCType FactionTypeToNPCType(Shared::Faction::FactionType faction);  // who speaks for it
