/*
 * Numbers the types of chat channel, with -1 for `Invalid`.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::Chat {

enum class ChannelType { Invalid = -1, Region = 0, Clan = 1, System = 2, Conversation = 3, ClanWar = 4, Party = 5 };
REFLECTED_ENUM(ChannelType)
}
