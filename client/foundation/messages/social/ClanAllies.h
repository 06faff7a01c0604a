#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "shared/Clan.h"

namespace Messages {

// A place for one ally: taken, free, or with a suggestion to ally or to part.
struct AllySlot {
    std::optional<std::string> ClanId;
    bool IsAlly = false;
    std::optional<double> AllySince;
    Shared::Clan::AllySlotState State = Shared::Clan::AllySlotState::Invalid;
    std::optional<double> StateExpiresAt;
    REFLECTED
};

struct GetAllySlots {
    REFLECTED_MESSAGE(9138745)
};

struct AllySlots {
    std::vector<AllySlot> Slots;
    REFLECTED_MESSAGE(9138746)
};

struct SuggestAlly {
    std::string ClanId;
    REFLECTED_MESSAGE(9138747)
};

// Suggests to end an alliance.
struct SuggestBreak {
    std::string ClanId;
    REFLECTED_MESSAGE(9138748)
};

struct AcceptSuggestion {
    std::string ClanId;
    REFLECTED_MESSAGE(9138749)
};

struct RefuseSuggestion {
    std::string ClanId;
    REFLECTED_MESSAGE(9138750)
};

// Ends an alliance without the other clan's consent.
struct BreakAlly {
    std::string ClanId;
    REFLECTED_MESSAGE(9138751)
};
}
