#pragma once

#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "net/ServerText.h"

namespace Messages {

// `Accept` says that the player agreed to lose the effect of an earlier food.
struct UseItem {
    std::string ItemId;
    bool Accept = false;
    REFLECTED_MESSAGE(17)
};

// What the use of an item looks like: a motion for some seconds and a text.
struct ItemUsed {
    std::string Motion;
    float Time = 0;
    OptionalServerText Msg;
    REFLECTED_MESSAGE(18)
};

// Eating this item would end the effect of an earlier food.
struct AskEatFoodOverrideStatusEffect {
    std::string ItemId;
    REFLECTED_MESSAGE(282001)
};

struct LockOrUnlockItems {
    bool Lock = false;
    std::vector<std::string> ItemIds;
    REFLECTED_MESSAGE(3497)
};
}
