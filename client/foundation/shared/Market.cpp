/*
 * Lists the states of market products and the fields to sort them by for the engine's reflection.
 */
#include "shared/Market.h"

#include "engine/types/Reflect.h"

namespace Shared::Market {

REFLECT_ENUM(ProductState, Invalid, Registered, Unregistered, Pending, Sold, Expired, Banned, Withdrawn, Deleted,
             PaymentPending, PaymentReceived)
REFLECT_ENUM(ProductSortField, Invalid, Price, RegisteredAt, ExpiresAt, PurchasedAt, Level, Durability, State)
}
