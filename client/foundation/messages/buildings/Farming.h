#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/Gauge.h"
#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "net/Pair.h"
#include "net/ServerText.h"
#include "shared/Artifact.h"

namespace Messages {

// What grows on a plot. `Water` is what the plant has and what it needs, `RapidGrowthCost` the price in gems of letting
// it ripen at once, which falls with time.
struct Farming {
    OptionalServerText PlantName;
    double PlantedAt = 0;
    double GrowsUntil = 0;
    Pair<std::int32_t, std::int32_t> Water;
    Shared::Artifact::Fitness BiomeFitness = Shared::Artifact::Fitness::Invalid;
    float Fertilized = 0;
    std::int32_t Fertilizer = 0;
    std::int32_t SurplusFertilizer = 0;
    std::int32_t RequiredFertilizer = 0;
    OptionalGaugePtr RapidGrowthCost;
    REFLECTED
};

struct PlantSeed {
    std::string EntityId;
    Point2 Tile;
    std::string SeedItemId;
    REFLECTED_MESSAGE(3806)
};

struct WaterPlant {
    std::string EntityId;
    Point2 Tile;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(3710)
};

struct FertilizePlant {
    std::string EntityId;
    Point2 Tile;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(3711)
};

struct GrowRapidly {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3712)
};

struct UprootPlant {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(3807)
};
}
