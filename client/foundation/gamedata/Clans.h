/*
 * Plain records for clan levels and laboratory research. ClanYaml is a single object, while
 * ResearchYaml is a table of Research records under string keys.
 */
#pragma once

#include <cstdint>

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Economy.h"
#include "shared/Laboratory.h"

namespace Yaml {

struct ClanLevelReward {
    Gettext Description;
    REFLECTED
};

struct ClanYaml : Singleton<ClanYaml> {
    std::vector<std::int64_t> LevelThresholds;
    // Found by number and not by position, so the keys may have gaps, unlike the entries of
    // LevelThresholds.
    engine::OrderedMap<int, ClanLevelReward> LevelRewards;
    REFLECTED
};

struct ResearchEffect {
    std::string StatusEffectId;
    Shared::Laboratory::EffectApplyLimits ApplyLimits{};
    REFLECTED
};

// What a clan can find out in its laboratory.
struct Research {
    Shared::Laboratory::ResearchCategory Category{};
    Gettext Name;
    ResearchEffect Effect;
    Shared::Economy::Currency Currency{};
    int Amount = 0;
    int Duration = 0;  // seconds
    std::string Icon;
    REFLECTED
};

struct ResearchYaml : SingletonDict<std::string, Research> {
    REFLECTED
};
}
