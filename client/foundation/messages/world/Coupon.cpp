/*
 * Names the fields of the coupon message for reflection.
 */
#include "messages/world/Coupon.h"

#include "net/WireTypes.h"

namespace Messages {

// The inner parentheses attach the mark `Secret` to `ZimToken` alone.
REFLECT(AcceptZORCoupon, CouponNum, (ZimToken, Secret))
}
