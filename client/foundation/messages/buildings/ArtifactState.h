#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Gauge.h"
#include "engine/types/Reflected.h"
#include "messages/buildings/Access.h"
#include "messages/buildings/Farming.h"
#include "messages/buildings/Postprocess.h"
#include "messages/buildings/Scribble.h"
#include "messages/entities/Pet.h"
#include "net/Pair.h"
#include "net/ServerText.h"
#include "shared/Artifact.h"

namespace Messages {

struct Trap {
    bool Trapped = false;
    bool Broken = false;
    REFLECTED
};

struct Home {
    std::int32_t Capacity = 0;
    std::vector<std::string> ResidentEntityIds;
    REFLECTED
};

struct Cage {
    std::uint8_t Size = 0;
    std::uint8_t RemainSize = 0;
    Messages::Pets Pets;
    REFLECTED_MESSAGE(811)
};

// A crack in the ground, into which players put T-stones until it opens for a while.
struct Crack {
    std::optional<double> ActivatedSince;
    std::optional<double> ActivatedUntil;
    std::int32_t CurrentInvestment = 0;
    std::int32_t RequiredInvestment = 0;
    std::int32_t InvestmentUnit = 0;
    std::vector<OptionalServerText> PotentialBiocoms;
    REFLECTED
};

// How often a building can still give its effect.
struct Effector {
    std::int32_t RemainCount = 0;
    REFLECTED
};

// Which items a building stores, and how fast they wear in it.
struct InventoryState {
    std::vector<std::string> StorableTags;
    float ReduceDurabilityVelocity = 0;
    REFLECTED
};

struct ArtifactComfortStat {
    std::int32_t Factor = 0;
    std::int32_t Complexity = 0;
    OptionalServerText Description;
    REFLECTED
};

struct ArtifactAntibacterialStat {
    std::int32_t Factor = 0;
    std::int32_t Complexity = 0;
    OptionalServerText Description;
    REFLECTED
};

struct ArtifactStats {
    ArtifactComfortStat Comfort;
    ArtifactAntibacterialStat Antibacterial;
    REFLECTED
};

struct CatapultState {
    float RotSpeed = 0;
    std::vector<std::string> RequiredProjectileTags;
    std::int32_t Atk = 0;
    float AtkRangeMin = 0;
    float AtkRangeMax = 0;
    float DmgRadius = 0;
    float Cooltime = 0;
    std::int32_t RemainedProjectilesSize = 0;
    std::int32_t MaxProjectilesSize = 0;
    REFLECTED
};

struct DefensiveState {
    std::int32_t Atk = 0;
    float LoadTime = 0;
    float AtkRange = 0;
    REFLECTED
};

// Everything about a building but its looks. What a building doesn't have is absent: only a farm has `Farming`.
struct ArtifactState {
    std::string EntityId;
    GaugePtr Durability;
    Shared::Artifact::BuildingState BuildingState = Shared::Artifact::BuildingState::Invalid;
    OptionalGaugePtr RepairImmediateCost;
    std::optional<Pair<double, double>> Repairement;  // since and until when it is under repair
    std::optional<Messages::Postprocess> Postprocess;
    bool GateOpened = false;
    std::optional<ScribbleContent> Scribble;
    std::optional<Messages::Trap> Trap;
    std::optional<Messages::Farming> Farming;
    std::optional<Messages::Home> Home;
    std::optional<Messages::Cage> Cage;
    std::optional<Messages::Crack> Crack;
    std::optional<Messages::Effector> Effector;
    std::optional<InventoryState> Inventory;
    std::optional<ArtifactStats> Stats;
    std::optional<ArtifactAccess> Access;
    std::optional<CatapultState> Catapult;
    std::optional<DefensiveState> Defensive;
    std::uint8_t Level = 0;
    float MaxHealth = 0;
    OptionalServerText ChangedName;  // the name that its owner gave it
    REFLECTED_MESSAGE(323)
};
}
