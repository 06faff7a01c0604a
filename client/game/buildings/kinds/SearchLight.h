#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

// On the model of a tower: a beam of light that follows whom the tower attacks, for a while.
class SearchLight : public engine::Component {
public:
    void SetEnemy(engine::SceneObject* enemy);  // null switches it off

    void OnFirstFrame() override { ActivateChildren(false, true); }
    void OnFrame() override;

    REFLECTED_COMPONENT(SearchLight)

private:
    void ActivateChildren(bool activate, bool updateForcibly = false);

    float _searchLightDuration = 5;
    engine::Vec3 _fixBoneRotation{0, -90, -90};  // the light's bone lies that way
    float _searchLightMaxDistance = 1000;
    float _searchLightDistanceRatio = 1;  // length of the beam

    float _searchLightUntil = 0;
    engine::Ref<engine::SceneObject> _target;
    bool _lightOn = false;
};
