#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "net/Money.h"
#include "net/ServerText.h"
#include "shared/Faction.h"

namespace Messages {

struct ItemSupportReward {
    Messages::Item Item;
    std::int32_t Count = 0;
    REFLECTED
};

struct SupportRewards {
    std::vector<ItemSupportReward> Items;
    std::vector<Money> Moneys;
    REFLECTED_MESSAGE(731497)
};

// A job that a faction does for the player: paid in advance, done after a time, then worth its rewards.
struct SupportRequest {
    std::string RequestId;
    OptionalServerText Name;
    Shared::Faction::FactionType FactionType = Shared::Faction::FactionType::Invalid;
    Money Fee;
    std::int32_t Level = 0;  // of the faction, at least
    SupportRewards Rewards;
    SupportRewards RandomRewards;  // those that it may bring
    std::int32_t Duration = 0;     // seconds
    std::optional<double> Until;   // once it has begun
    REFLECTED_MESSAGE(523412)
};

struct GetSupportRequests {
    REFLECTED_MESSAGE(2347809)
};

struct SupportRequests {
    std::vector<SupportRequest> Requests;
    REFLECTED_MESSAGE(523413)
};

// Begins a request.
struct SendFactionSupportRequest {
    std::string RequestId;
    REFLECTED_MESSAGE(725982)
};

struct CancelSupportRequest {
    std::string RequestId;
    REFLECTED_MESSAGE(978253)
};

struct SupportRequestUpdated {
    std::string RequestId;
    std::optional<double> Until;
    REFLECTED_MESSAGE(978254)
};

struct AcceptSupportRewards {
    std::string RequestId;
    REFLECTED_MESSAGE(982345)
};

struct AcceptedSupportRewards {
    SupportRewards Rewards;
    SupportRewards RandomRewards;
    REFLECTED_MESSAGE(2509347)
};
}
