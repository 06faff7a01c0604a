#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class Material;
}

// Lets its object dissolve, or appear, by what its material cuts off.
class CutoffFadeInOut : public engine::Component {
public:
    void StartFadeOut();

    void OnFirstFrame() override { StartFadeOut(); }
    void OnFrame() override;

    REFLECTED_COMPONENT(CutoffFadeInOut)

private:
    float _startAlpha = 1;
    float _endAlpha = 0;
    float _duration = 5;    // seconds
    double _startTime = 0;  // real time
    bool _activated = false;
    std::shared_ptr<engine::Material> _material;  // the object's own
};
