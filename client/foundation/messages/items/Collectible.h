#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "net/ServerText.h"

namespace Messages {

// One thing that can be gathered from an object, and the tools that serve for it with their least level.
struct Generator {
    std::string Id;
    std::int32_t Level = 0;
    OptionalServerText Name;
    std::string Icon;
    std::int32_t Amount = 0;
    float Effort = 0;
    float Duration = 0;
    engine::OrderedMap<std::string, std::int32_t> ToolRequirements;
    bool Enabled = false;
    REFLECTED
};

struct GetCollectible {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(2017)
};

// What can be gathered from an object in the world.
struct Collectible {
    std::string EntityId;
    std::optional<std::string> CollectibleId;
    std::string Size;
    std::vector<Generator> Generators;
    std::string CriticalGenerator;
    REFLECTED_MESSAGE(2019)
};

struct CollectibleChanged {
    std::string EntityId;
    REFLECTED_MESSAGE(2417)
};

// Among whom the yield of an object is shared.
struct CollectibleDisplay {
    std::string EntityId;
    std::vector<std::string> DistributableEntities;
    REFLECTED_MESSAGE(860936)
};

// Leaves the player's share of the loot to everyone.
struct GiveUpDistribution {
    std::string EntityId;
    Point2 Tile;
    REFLECTED_MESSAGE(451390)
};
}
