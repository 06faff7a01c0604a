#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "net/Pair.h"
#include "net/ServerText.h"

namespace Messages {

struct GetDiscoveryInfo {
    std::string TemplateId;
    REFLECTED_MESSAGE(5000)
};

// The biomes and the kinds of animals of an island, each with whether the player has discovered it.
struct DiscoveryInfo {
    std::string TemplateId;
    std::vector<Pair<OptionalServerText, bool>> BiocomNames;
    std::vector<Pair<std::uint16_t, bool>> AnimalTypes;
    REFLECTED_MESSAGE(5001)
};

// Reports that the player has met an animal of a new kind.
struct DiscoverAnimal {
    std::string EntityId;
    REFLECTED_MESSAGE(5002)
};

// Nobody sends or handles the rest.
struct GetDiscoveryRates {
    std::vector<std::string> TemplateIds;
    REFLECTED_MESSAGE(5003)
};

struct DiscoveryRates {
    std::vector<Pair<std::string, float>> Rates;
    REFLECTED_MESSAGE(5004)
};

struct GetDiscoverDistances {
    std::string RegionId;
    REFLECTED_MESSAGE(2310)
};

struct DiscoverDistances {
    engine::OrderedMap<std::uint8_t, std::uint8_t> PoiDistances;
    engine::OrderedMap<std::string, std::uint8_t> HoiDistances;
    REFLECTED_MESSAGE(2309)
};
}
