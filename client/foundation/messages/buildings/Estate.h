#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/buildings/Access.h"
#include "messages/buildings/ClanWarphole.h"
#include "net/Money.h"
#include "net/Pair.h"
#include "shared/Estate.h"

// Estates consist of cells of 4 by 4 tiles.
namespace Messages {

// Whose an estate is, for how long, and what others may do on it. All times are server times in seconds.
struct EstateLicense {
    std::string EstateId;
    Shared::Estate::OwnerType Type = Shared::Estate::OwnerType::Invalid;
    std::string OwnerId;
    double ActivatedAt = 0;
    std::optional<double> DepositRunsOutAt;
    std::optional<double> ExpiresAt;
    std::optional<Pair<std::int32_t, double>> Deposit;  // an amount, and when it was that much
    std::optional<Messages::AccessRights> AccessRights;
    std::int32_t Size = 0;
    std::string RegionId;
    Point2 Tile;
    std::optional<double> ProtectedUntil;
    std::optional<double> CycleStartsAt;
    std::optional<double> CycleEndsAt;
    REFLECTED_MESSAGE(2430)
};

struct GetEstateLicenses {
    REFLECTED_MESSAGE(3820)
};

// The estates of the player and of the player's clan.
struct EstateLicenses {
    std::optional<EstateLicense> Private;
    std::int32_t LargestPrivateEstateSize = 0;
    std::optional<EstateLicense> ClanEstate;
    std::int32_t LargestClanEstateSize = 0;
    std::optional<ClanCargoWarphole> ClanCargoWaphole;
    double ClanCargoWarpholeVisitAvailableAt = 0;
    REFLECTED_MESSAGE(3821)
};

struct GetEstateLicenseById {
    std::string EstateId;
    REFLECTED_MESSAGE(879534)
};

struct SetEstateLicense {
    std::string EstateId;
    Messages::AccessRights AccessRights;
    REFLECTED_MESSAGE(2420)
};

// The estates of some chunks: for each cell that belongs to one, its id.
struct EstateGrids {
    std::vector<ChunkPoint> Chunks;
    engine::OrderedMap<ChunkPoint, std::string> Cells;
    std::vector<EstateLicense> EstateLicenses;
    REFLECTED_MESSAGE(2429)
};

struct DeclareEstate {
    Shared::Estate::OwnerType OwnerType = Shared::Estate::OwnerType::Invalid;
    ChunkPoint Cell;
    REFLECTED_MESSAGE(2422)
};

struct ExpandEstate {
    std::string EstateId;
    ChunkPoint Cell;
    REFLECTED_MESSAGE(2421)
};

struct ShrinkEstate {
    std::string EstateId;
    ChunkPoint Cell;
    REFLECTED_MESSAGE(2426)
};

struct RemoveEstate {
    std::string EstateId;
    REFLECTED_MESSAGE(9518234)
};

// Pays for some more days.
struct ExtendEstateActivation {
    std::string EstateId;
    std::int64_t Cost = 0;
    REFLECTED_MESSAGE(3822)
};

struct VisitEstate {
    std::string OwnerId;
    Shared::Estate::OwnerType OwnerType = Shared::Estate::OwnerType::Invalid;
    std::optional<Money> Cost;
    REFLECTED_MESSAGE(2104)
};

struct ReturnToEstate {
    REFLECTED_MESSAGE(10190234)
};
}
