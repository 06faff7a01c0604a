/*
 * Describes status effects whose strength depends on a level. The table finds the template whose
 * range holds the level, and GetEffects then evaluates its formulas for that same level.
 */
#pragma once

#include "core/Gettext.h"
#include "gamedata/Expression.h"
#include "gamedata/Tables.h"
#include "shared/StatusEffect.h"

namespace Messages {
// Declared only, so that this header needn't include the messages; callers of GetEffects need the
// full type.
struct EffectDetail;
}

namespace Yaml {

struct EffectDetail {
    Shared::StatusEffect::EffectType Type{};
    std::string Key;
    Expression Value;  // knows the level

    float GetValue(int level) const { return static_cast<float>(Value.Evaluate({{"level", level}})); }
    REFLECTED
};

// A status effect, at a range of levels.
struct StatusEffectTemplate {
    int MinLevel = 0;
    int MaxLevel = 0;
    Gettext Name;
    Gettext Description;
    std::string Icon;
    std::string IconColor;  // "positive", "negative" or none
    std::string SkinEffect;
    bool Service = false;  // a gift of an event
    std::vector<EffectDetail> Effects;

    std::vector<Messages::EffectDetail> GetEffects(int level) const;
    REFLECTED
};

struct StatusEffectTemplateYaml : LevelDict<StatusEffectTemplate> {
    // Null when no row of this id covers the level; where ranges overlap, the first row wins.
    static std::shared_ptr<const StatusEffectTemplate> GetStatusEffectTemplate(std::string_view id, int level) {
        return ForLevel(id, level);
    }
    REFLECTED
};
}
