/*
 * Empties the list of status effects whenever the combat target changes, then tells the listeners
 * that it changed.
 */
#include "combat/TargetStatusEffectSystem.h"

#include "combat/CombatSystem.h"

void TargetStatusEffectSystem::OnFirstFrame() {
    CombatSystem::Instance().TargetChanged.Add(*this, &TargetStatusEffectSystem::ClearStatusEffectList);
}

void TargetStatusEffectSystem::ClearStatusEffectList() {
    _statusEffects.clear();
    StatusEffectsUpdated();
}
