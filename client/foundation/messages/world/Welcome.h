/*
 * One message with the player's identity, region, storage and options.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/types/Reflected.h"
#include "messages/world/Options.h"
#include "messages/world/Region.h"
#include "messages/world/Storage.h"

namespace Messages {

// The game server has let the player in.
struct Welcome {
    std::optional<std::string> UserId;
    std::string Name;
    // Written with its namespace because the field's own name hides the type.
    Messages::Region Region;
    Messages::Storage Storage;
    Messages::Options Options;
    REFLECTED_MESSAGE(22)
};
}
