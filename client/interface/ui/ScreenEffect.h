#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class Camera;
class Material;
}

// Sits beside the world's camera and draws over its picture: the night, which darkens the edges, and an effect over the
// whole screen. Another effect fades in when the one before has faded out.
class ScreenEffect : public engine::Component {
public:
    void SetDevScreenEffectMaterial(std::shared_ptr<engine::Material> material);  // null for none

    // How strong the vignette is at an hour of the day.
    float VignettingAlpha(float hour) const;

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ScreenEffect)

private:
    void DrawVignetting(const engine::Camera& camera);
    void DrawScreenEffect(const engine::Camera& camera);

    std::shared_ptr<engine::Material> _devScreenEffectMaterial;
    std::shared_ptr<engine::Material> _vignettingEffectMaterial;
    float _effectAlpha = 1;
    float _vignettingStartTime = 21;  // hours; each fade takes one
    float _vignettingEndTime = 3;

    std::shared_ptr<engine::Material> _currentScreenEffectMaterial;
    std::shared_ptr<engine::Material> _nextScreenEffectMaterial;
    float _screenEffectFadeoutBegin = -1;  // game time; -1 for none
    float _screenEffectFadeinBegin = -1;
};
