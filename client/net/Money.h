#pragma once

#include <cstdint>

#include "shared/Economy.h"

// An amount of one currency.
struct Money {
    std::int32_t Amount = 0;
    Shared::Economy::Currency Currency = Shared::Economy::Currency::TStone;
};
