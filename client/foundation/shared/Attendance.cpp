/*
 * Lists the attendance calendars and reward types for the engine's reflection.
 */
#include "shared/Attendance.h"

#include "engine/types/Reflect.h"

namespace Shared::Attendance {

REFLECT_ENUM(CategoryType, Invalid, Monthly, Returner, Event1, Event2, Event3, Event4, Event5)
REFLECT_ENUM(RewardType, Invalid, None, Rare)
}
