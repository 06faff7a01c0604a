/*
 * Numbers the states of market products and the fields that sort them.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Market {

enum class ProductState {
    Invalid = -1,
    Registered = 1,
    Unregistered = 2,
    Pending = 3,
    /* Follows 3 directly: 4 has no name, nor has 0, so counting through the states meets gaps. */
    Sold = 5,
    Expired = 6,
    Banned = 7,
    Withdrawn = 8,
    Deleted = 9,
    PaymentPending = 10,
    PaymentReceived = 11,
};
REFLECTED_ENUM(ProductState)

enum class ProductSortField {
    Invalid = -1,
    Price = 0,
    RegisteredAt = 1,
    ExpiresAt = 2,
    PurchasedAt = 3,
    Level = 4,
    Durability = 5,
    State = 6,
};
REFLECTED_ENUM(ProductSortField)
}
