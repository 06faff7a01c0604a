/*
 * Numbers the types of friend and the former jobs of characters.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Player {

enum class FriendType { Invalid = -1, JustFriend = 0, BestFriend = 1 };
REFLECTED_ENUM(FriendType)

// What a character did before the island.
enum class Job {
    Invalid = -1,
    // A zeroed `Job` reads as this one, not as `Jobless` or `Invalid`.
    Engineer = 0,
    Office = 1,
    Student = 2,
    Farmer = 3,
    Waiter = 4,
    Soldier = 5,
    Homemaker = 6,
    Jobless = 7,
};
REFLECTED_ENUM(Job)
}
