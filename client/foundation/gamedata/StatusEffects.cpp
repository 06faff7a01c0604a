/*
 * Lists the fields of status effects and turns a template's formulas into the plain numbers of a
 * message.
 */
#include "gamedata/StatusEffects.h"

#include "gamedata/RecordTypes.h"
#include "messages/entities/StatusEffects.h"

namespace Yaml {

REFLECT(EffectDetail, Type, Key, Value)
REFLECT(StatusEffectTemplate, MinLevel, MaxLevel, Name, Description, Icon, IconColor, SkinEffect, Service, Effects)
REFLECT_MAP(StatusEffectTemplateYaml)

std::vector<Messages::EffectDetail> StatusEffectTemplate::GetEffects(int level) const {
    std::vector<Messages::EffectDetail> effects;
    // Keeps the order of the details and evaluates each formula anew on every call.
    for (const EffectDetail& effect : Effects)
        effects.push_back({effect.Type, effect.Key, effect.GetValue(level)});
    return effects;
}
}
