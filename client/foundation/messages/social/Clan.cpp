/*
 * Gives REFLECT the clan messages on founding, settings, funds and rewards. Those without fields
 * use REFLECT_EMPTY, as their type says everything.
 */
#include "messages/social/Clan.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(GetClanCreationCosts)
REFLECT(MakeClan, ClanName, Currency)
REFLECT(RenameClan, ClanName)
REFLECT(SetClanInfo, Notice, Intro)
REFLECT(SetClanEmblem, Emblem)
REFLECT_EMPTY(GetClanFund)
REFLECT(DonateToClanFund, Costs)
REFLECT_EMPTY(ClanInfoUpdated)
REFLECT_EMPTY(ClanRewardsUpdated)
REFLECT_EMPTY(ClanStatusEffectsUpdated)
REFLECT_EMPTY(RequestClanRewards)
REFLECT_EMPTY(RequestClanStatusEffects)
}
