/*
 * Gives REFLECT the fields of faction support requests, from the listing through sending,
 * cancelling and updating to taking the rewards. RequestId links these steps, but
 * AcceptedSupportRewards does not carry it.
 */
#include "messages/progression/SupportRequest.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(ItemSupportReward, Item, Count)
REFLECT(SupportRewards, Items, Moneys)
REFLECT(SupportRequest, RequestId, Name, FactionType, Fee, Level, Rewards, RandomRewards, Duration, Until)
REFLECT_EMPTY(GetSupportRequests)
REFLECT(SupportRequests, Requests)
REFLECT(SendFactionSupportRequest, RequestId)
REFLECT(CancelSupportRequest, RequestId)
REFLECT(SupportRequestUpdated, RequestId, Until)
REFLECT(AcceptSupportRewards, RequestId)
REFLECT(AcceptedSupportRewards, Rewards, RandomRewards)
}
