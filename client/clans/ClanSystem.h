#pragma once

#include <string>
#include <string_view>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

class PlayerBehavior;

// The player's tribe, and what is known of others.
class ClanSystem : public GameSystem<ClanSystem> {
public:
    engine::Signal<> ClanChanged;  // the player is in another tribe now, or in none

    bool HasClan() const { return !_clanId.empty(); }
    bool IsMyClan(std::string_view clanId) const { return !clanId.empty() && clanId == _clanId; }

    void OnCreate() override;

private:
    void OnChangePlayerClan(const PlayerBehavior& player);

    std::string _clanId;  // empty for players without a tribe
};
