#pragma once

#include <string>
#include <vector>

#include "engine/types/Reflected.h"

namespace Messages {

struct GetAvailableEmotions {
    REFLECTED_MESSAGE(9592634)
};

// The motions and emoticons that the player may use, by their keys in the design data.
struct AvailableEmotions {
    std::vector<std::string> Motions;
    std::vector<std::string> Emoticons;
    REFLECTED_MESSAGE(9592635)
};

// Shows an emoticon over an entity: sent for the local player, received for everyone near.
struct PlayEmoticon {
    std::string EntityId;
    std::string EmoticonId;
    REFLECTED_MESSAGE(9592636)
};
}
