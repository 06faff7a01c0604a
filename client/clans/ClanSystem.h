#pragma once

#include <string>
#include <string_view>

#include "core/GameSystem.h"

// The player's tribe, and what is known of others.
class ClanSystem : public GameSystem<ClanSystem> {
public:
    bool IsMyClan(std::string_view clanId) const { return !clanId.empty() && clanId == _clanId; }

private:
    std::string _clanId;  // empty for players without a tribe
};
