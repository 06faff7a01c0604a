// Who can be fought near the player.
#include <algorithm>

#include "combat/CombatGroup.h"
#include "combat/Inspectors.h"
#include "combat/ObjectIdentifier.h"
#include "engine/app/Time.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerBehavior.h"

using engine::SceneObject;

namespace UI::Combat {

// The next search is set a second ahead before this one runs. In the normal view the result only
// switches an alert icon; in the others it refills the lists and their plates.
void CombatGroup::UpdateNearTargets() {
    constexpr float Interval = 1;
    _combatObjectUpdateAt = engine::Time::Now + Interval;
    std::vector<SceneObject*> objects;
    InteractionSystem::SearchCombatTargetObjects(objects);
    // One object that is no ally is enough to show the icon. With nothing found all_of is true,
    // and the icon goes off.
    if (_battleView == BattleViewMode::Normal)
        _battleZoomIconAlert->SetActive(
            !std::ranges::all_of(objects, [](const SceneObject* object) { return ObjectIdentifier::IsAlly(object); }));
    else
        UpdateCombatModeTargets(objects);
}

void CombatGroup::UpdateCombatModeTargets(const std::vector<SceneObject*>& objects) {
    std::vector<SceneObject*> allies, enemies;
    for (SceneObject* object : objects)
        (ObjectIdentifier::IsAlly(object) ? allies : enemies).push_back(object);
    Keep(_allies, allies);
    Keep(_enemies, enemies);
    // Plates start unmarked, so new ones must exist before the marks are set at the end.
    _inspectors->Show(_allies, _enemies);

    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const std::string targetId = player ? player->TargetEntityId : std::string();
    // Without a player or a target the id is empty and matches nobody, not even an enemy whose own
    // id is empty.
    const auto target = std::ranges::find_if(
        _enemies, [&](const auto& enemy) { return !targetId.empty() && enemy->GetEntityId() == targetId; });
    SelectTarget(target == _enemies.end() ? nullptr : *target);
    _inspectors->UpdateSelectedInspectorState(_target, _selectedTarget);
}

// Who was there before stays the same one.
void CombatGroup::Keep(Entities& entities, const std::vector<SceneObject*>& objects) {
    // The result has the order of objects, and who is not among them drops out. The same pointer
    // has to be handed on, since Inspectors finds a plate by it.
    Entities now;
    for (SceneObject* object : objects) {
        const auto known = std::ranges::find_if(
            entities, [&](const auto& entity) { return IsHere(entity) && entity->Object() == object; });
        if (const DamageableEntityPtr entity = known == entities.end() ? DamageableEntity::Create(object) : *known)
            now.push_back(entity);
    }
    entities = std::move(now);
}
}
