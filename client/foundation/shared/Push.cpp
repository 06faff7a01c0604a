/*
 * Lists the subjects of notifications for the engine's reflection.
 */
#include "shared/Push.h"

#include "engine/types/Reflect.h"

namespace Shared::Push {

REFLECT_ENUM(Policy, Invalid, CraftComplete, BuildComplete, SkillResearchComplete, Faction, Explore, Mail, Market,
             NewChatGroup, Estate, Clan, Event)
}
