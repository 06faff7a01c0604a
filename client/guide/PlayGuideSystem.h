#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/types/OrderedMap.h"
#include "shared/Region.h"

// Leads new players through the game.
class PlayGuideSystem : public GameSystem<PlayGuideSystem> {
public:
    using Storage = engine::OrderedMap<std::string, std::vector<std::uint8_t>>;

    // Begins anew for an island of that role, with the progress that the account's storage holds.
    void Initialize(Shared::Region::Role role, const Storage& storage) {
        _role = role;
        _storage = storage;
    }

    bool IsFlowProgressed(std::string_view /*flowName*/) const { return false; }  // there are no flows yet
    void ReloadFlow(std::string_view /*flowName*/) {}

private:
    Shared::Region::Role _role = Shared::Region::Role::Invalid;
    Storage _storage;
};
