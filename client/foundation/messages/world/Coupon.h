#pragma once

#include <string>

#include "engine/types/Reflected.h"

namespace Messages {

// Redeems a coupon for the account that the token belongs to.
struct AcceptZORCoupon {
    std::string CouponNum;
    std::string ZimToken;
    REFLECTED_MESSAGE(2345690)
};
}
