/*
 * Lists the types of chat channel for the engine's reflection.
 */
#include "shared/Chat.h"

#include "engine/types/Reflect.h"

namespace Shared::Chat {

REFLECT_ENUM(ChannelType, Invalid, Region, Clan, System, Conversation, ClanWar, Party)
}
