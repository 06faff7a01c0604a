/*
 * Merges each list from the server into the held effects. All are first marked invalid, the listed
 * ones are renewed or added, and Refresh drops those still marked and signals the change. An
 * object thus survives while its id and level stay listed.
 */
#include "player/effects/IStatusEffectSystem.h"

#include <algorithm>

#include "gamedata/StatusEffects.h"
#include "messages/entities/StatusEffects.h"
#include "player/effects/StatusEffect.h"

using StatusEffectData::StatusEffect;

IStatusEffectSystem::Effect IStatusEffectSystem::GetStatusEffect(std::string_view id, int level) const {
    const auto found = std::ranges::find_if(_statusEffects, [&](const Effect& effect) {
        return effect->Id == id && (level == -1 || effect->Level == level);
    });
    return found == _statusEffects.end() ? nullptr : *found;
}

void IStatusEffectSystem::SetStatusEffects(const std::vector<Messages::StatusEffect>& effects) {
    for (const Effect& effect : _statusEffects)
        effect->IsValid = false;
    for (const Messages::StatusEffect& message : effects) {
        // The level counts too: with "rest" held at level 1 and listed at level 2, a new object is
        // added and the old one goes in Refresh.
        if (const Effect held = GetStatusEffect(message.EffectId, message.Level)) {
            held->Set(message);
            continue;
        }
        const auto row = Yaml::StatusEffectTemplateYaml::GetStatusEffectTemplate(message.EffectId, message.Level);
        if (!row || !Takes(row->Service))
            continue;
        _statusEffects.push_back(std::make_shared<StatusEffect>(message, row));
        // Listeners can already find the effect, but outdated ones are still in the list until
        // Refresh.
        OnAdded(message.EffectId);
    }
    Refresh();
}

void IStatusEffectSystem::Refresh() {
    std::erase_if(_statusEffects, [](const Effect& effect) { return !effect->IsValid; });
    StatusEffectsUpdated();
}
