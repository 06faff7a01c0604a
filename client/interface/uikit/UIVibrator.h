#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

// Shakes its object around its place for a short time, less and less. Enabling it starts a shake.
class UIVibrator : public engine::Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(UIVibrator)

private:
    engine::Vec3 _amplitude{0};
    float _duration = 1;    // seconds
    float _period = 0.05f;  // seconds, out in one direction
    engine::Vec3 _origin{0};
    float _enabledAt = 0;
};
