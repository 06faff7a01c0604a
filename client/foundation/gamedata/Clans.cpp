/*
 * Lists the fields of the clan and research records for reflection; nothing is computed here.
 */
#include "gamedata/Clans.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(ClanLevelReward, Description)
REFLECT(ClanYaml, LevelThresholds, LevelRewards)
REFLECT(ResearchEffect, StatusEffectId, ApplyLimits)
REFLECT(Research, Category, Name, Effect, Currency, Amount, Duration, Icon)
REFLECT_MAP(ResearchYaml)
}
