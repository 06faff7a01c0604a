/*
 * Declares two grades of friendship, with -1 for no valid one.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Player {

enum class FriendType { Invalid = -1, JustFriend = 0, BestFriend = 1 };
REFLECTED_ENUM(FriendType)
}
