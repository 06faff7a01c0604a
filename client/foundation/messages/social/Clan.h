#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Economy.h"

namespace Messages {

struct GetClanCreationCosts {
    REFLECTED_MESSAGE(3667)
};

// Founds a clan, paid in the currency chosen.
struct MakeClan {
    std::string ClanName;
    Shared::Economy::Currency Currency = Shared::Economy::Currency::Invalid;
    REFLECTED_MESSAGE(3651)
};

struct RenameClan {
    std::string ClanName;
    REFLECTED_MESSAGE(36510)
};

struct SetClanInfo {
    std::string Notice;
    std::string Intro;
    REFLECTED_MESSAGE(3699)
};

struct SetClanEmblem {
    std::vector<std::uint8_t> Emblem;  // a PNG picture
    REFLECTED_MESSAGE(3695)
};

struct GetClanFund {
    REFLECTED_MESSAGE(3678)
};

struct DonateToClanFund {
    engine::OrderedMap<Shared::Economy::Currency, std::int64_t> Costs;
    REFLECTED_MESSAGE(3679)
};

// Each of these three tells the client to fetch anew what has changed.

struct ClanInfoUpdated {
    REFLECTED_MESSAGE(698346)
};

struct ClanRewardsUpdated {
    REFLECTED_MESSAGE(3705)
};

struct ClanStatusEffectsUpdated {
    REFLECTED_MESSAGE(3703)
};

struct RequestClanRewards {
    REFLECTED_MESSAGE(3706)
};

struct RequestClanStatusEffects {
    REFLECTED_MESSAGE(3704)
};
}
