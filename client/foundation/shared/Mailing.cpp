/*
 * Lists the types of mail for the engine's reflection.
 */
#include "shared/Mailing.h"

#include "engine/types/Reflect.h"

namespace Shared::Mailing {

REFLECT_ENUM(MailType, Invalid, Normal, MarketUnregistered, Invitation, Event, InAppPurchased, CouponGift, Periodic)
}
