#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "messages/world/Region.h"

// Clans fight over cargo warpholes and take a fee from those who use them.
namespace Messages {

// One cycle of the battle for a warphole. After `CycleProtectionUntil` it can be attacked.
struct ClanBattle {
    std::int32_t Cycle = 0;
    double CycleSince = 0;
    double CycleUntil = 0;
    double CycleProtectionUntil = 0;
    std::int32_t TunerCount = 0;
    float TunerStrength = 0;
    REFLECTED_MESSAGE(2340978)
};

// The fee, as a share of the price, and the T-stones that it has brought in.
struct ClanBattleReward {
    float TaxRate = 0;
    std::int32_t TotalTax = 0;
    std::int32_t ReceivableTax = 0;
    REFLECTED_MESSAGE(2340979)
};

// The clan's warphole, or the one that it lost to the clan `UnoccupiedBy`.
struct ClanCargoWarphole {
    std::optional<RegionTile> Location;
    std::optional<double> OccupiedAt;
    std::optional<double> OccupiedUntil;
    std::optional<std::string> UnoccupiedBy;
    std::int32_t MaxDefensedDays = 0;
    std::optional<ClanBattle> BattleInfo;
    ClanBattleReward RewardInfo;
    REFLECTED_MESSAGE(3824)
};

struct OccupyCargoWarphole {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3819)
};

struct SetCargoWarpholeTaxRate {
    float Rate = 0;
    REFLECTED_MESSAGE(3816)
};

// Moves the fees to the clan's fund.
struct CargoWarpholeTaxToClanFund {
    REFLECTED_MESSAGE(3815)
};
}
