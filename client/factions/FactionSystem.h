#pragma once

#include <map>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "shared/Faction.h"

// The player's standing with the factions, and their missions.
class FactionSystem : public GameSystem<FactionSystem> {
public:
    engine::Signal<> FactionsUpdated;

    // The player has met the faction.
    bool IsFactionEnabled(Shared::Faction::FactionType type) const {
        const auto level = _levels.find(type);
        return level != _levels.end() && level->second > 0;
    }

private:
    std::map<Shared::Faction::FactionType, int> _levels;
};
