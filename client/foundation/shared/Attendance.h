/*
 * Numbers the attendance calendars and the types of their rewards.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Attendance {

// The calendars that reward days of attendance.
enum class CategoryType {
    Invalid = -1,
    // Starts at 1, so a zeroed value is neither a calendar nor `Invalid`.
    Monthly = 1,
    Returner = 2,
    Event1 = 3,
    Event2 = 4,
    Event3 = 5,
    Event4 = 6,
    Event5 = 7,
};
REFLECTED_ENUM(CategoryType)

enum class RewardType { Invalid = -1, None = 0, Rare = 2 };
REFLECTED_ENUM(RewardType)
}
