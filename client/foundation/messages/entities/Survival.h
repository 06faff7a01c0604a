#pragma once

#include <string>
#include <vector>

#include "core/Gauge.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

namespace Messages {

// All gauges of a player, an animal or a pet, by name. One named "life" takes the place of `Life`.
struct Survival {
    std::string EntityId;
    OptionalGaugePtr Life;
    engine::OrderedMap<std::string, GaugePtr> Gauges;
    REFLECTED_MESSAGE(182)
};

struct SurvivalUpdated {
    std::string EntityId;
    engine::OrderedMap<std::string, GaugePtr> Updated;
    std::vector<std::string> Removed;
    REFLECTED_MESSAGE(183)
};
}
