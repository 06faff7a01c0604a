#pragma once

#include "engine/objects/Component.h"

// On an effect that finds its own height when it appears.
class ParticleController : public engine::Component {
public:
    enum class ParticlePositionMode { Default, Ground, ForwardToCamera };
    REFLECTED_MEMBER_ENUM(ParticlePositionMode)

    void OnEnable() override;

    REFLECTED_COMPONENT(ParticleController)

private:
    ParticlePositionMode _positionMode = ParticlePositionMode::Default;
};

// Lets the colour of the particles decide how much of the picture is cut off.
class ParticleAlphaDeliverer : public engine::Component {
public:
    void OnFrame() override;

    REFLECTED_COMPONENT(ParticleAlphaDeliverer)
};
