/*
 * Aims a beam at a target, stretches it to reach and shows it by switching the child objects on
 * and off. SetEnemy stores the target and a deadline; OnFrame then follows that target until the
 * deadline passes, going dark while it is too far away.
 */
#include "buildings/kinds/SearchLight.h"
#include "engine/math/VectorTypes.h"

#include <glm/geometric.hpp>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "player/CharacterBehavior.h"

REFLECT_COMPONENT(SearchLight, engine::Component,
                  FIELDS(_searchLightDuration, _fixBoneRotation, _searchLightMaxDistance, _searchLightDistanceRatio),
                  CALLS())

void SearchLight::ActivateChildren(bool activate, bool updateForcibly) {
    // The exchange stores the new state and yields the old one, so children are touched only on a
    // change or when forced.
    if (std::exchange(_lightOn, activate) == activate && !updateForcibly)
        return;
    for (engine::SceneObject* child : Object().Children())
        child->SetActive(activate);
}

void SearchLight::SetEnemy(engine::SceneObject* enemy) {
    auto* character = enemy ? enemy->Get<CharacterBehavior>() : nullptr;
    _target = character ? character->GetBodyPartTransform(Shared::Battle::BodyPart::Body, false) : enemy;
    _searchLightUntil = engine::Time::Now + _searchLightDuration;
    ActivateChildren(enemy);
}

void SearchLight::OnFrame() {
    if (!_target)
        return ActivateChildren(false);
    if (engine::Time::Now > _searchLightUntil)
        return SetEnemy(nullptr);
    const engine::Vec3 target = _target->Place().Position();
    const float distance = glm::distance(Place().Position(), target);
    ActivateChildren(distance <= _searchLightMaxDistance);
    if (!_lightOn)
        return;
    Place().LookAt(target);
    Place().SetLocalRotation(Place().LocalRotation() * engine::FromEulerAngles(_fixBoneRotation));
    // Only x is stretched: at a ratio of 0.5, a target 12 away gives 6.
    Place().SetLocalScale({distance * _searchLightDistanceRatio, 1, 1});
}
