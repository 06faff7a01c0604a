#pragma once

#include <cstdint>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Economy.h"

namespace Messages {

// The reply to questions for a price.
struct Cost {
    Shared::Economy::Currency Currency = Shared::Economy::Currency::Invalid;
    std::int64_t Amount = 0;
    REFLECTED_MESSAGE(4023)
};

// The same where several currencies are possible, and for funds.
struct Costs {
    engine::OrderedMap<Shared::Economy::Currency, std::int64_t> _Costs;
    REFLECTED_MESSAGE(4024)
};
}
