/*
 * Numbers the subjects of notifications.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Push {

// What a notification tells of.
enum class Policy {
    Invalid = -1,
    // The first subject is 2; 0 and 1 have no name here.
    CraftComplete = 2,
    BuildComplete = 3,
    SkillResearchComplete = 4,
    Faction = 5,
    Explore = 6,
    Mail = 7,
    Market = 8,
    NewChatGroup = 9,
    Estate = 10,
    Clan = 11,
    Event = 12,
};
REFLECTED_ENUM(Policy)
}
