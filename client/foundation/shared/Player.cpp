/*
 * Lists the types of friend and the jobs for the engine's reflection.
 */
#include "shared/Player.h"

#include "engine/types/Reflect.h"

namespace Shared::Player {

REFLECT_ENUM(FriendType, Invalid, JustFriend, BestFriend)
REFLECT_ENUM(Job, Invalid, Engineer, Office, Student, Farmer, Waiter, Soldier, Homemaker, Jobless)
}
