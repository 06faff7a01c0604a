/*
 * Numbers the types of mail; a zeroed value is `Normal`, not `Invalid`.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Mailing {

enum class MailType {
    Invalid = -1,
    Normal = 0,
    MarketUnregistered = 1,
    Invitation = 2,
    Event = 3,
    InAppPurchased = 4,
    CouponGift = 5,
    Periodic = 6,
};
REFLECTED_ENUM(MailType)
}
