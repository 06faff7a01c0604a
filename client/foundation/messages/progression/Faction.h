#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "shared/Faction.h"

namespace Messages {

// How the player stands with a faction. At level 0 it is not yet there for the player.
struct Faction {
    Shared::Faction::FactionType Type = Shared::Faction::FactionType::Invalid;
    std::int32_t Point = 0;
    std::int32_t Level = 0;
    double AvailableAt = 0;  // when it offers its next mission, or 0
    std::optional<std::int32_t> PointBefore;
    REFLECTED
};

struct GetFactions {
    REFLECTED_MESSAGE(3600)
};

struct Factions {
    std::vector<Faction> _Factions;
    double DailyMissionAvailableAt = 0;  // when the day's first mission earns its reward again
    REFLECTED_MESSAGE(3601)
};

// Makes a faction known to the player.
struct ActivateFaction {
    Shared::Faction::FactionType Faction = Shared::Faction::FactionType::Invalid;
    REFLECTED_MESSAGE(3610)
};

// Reports a thing of the factions that the player found in the world.
struct ReportFactionProp {
    std::string EntityId;
    std::uint16_t EntityType = 0;
    Point2 Tile;
    REFLECTED_MESSAGE(3611)
};
}
