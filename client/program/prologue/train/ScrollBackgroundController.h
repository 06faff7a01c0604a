#pragma once

#include <vector>

#include "core/KSingleton.h"

// The land that passes by the windows of the train: blocks that come back to the front when they are past.
class ScrollBackgroundController : public KSingleton<ScrollBackgroundController> {
public:
    void SetTreeVisible(bool bNormal, bool bThunder);
    void PlayTunnelEffect(float delay, float fadeTime, float duration);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ScrollBackgroundController)

private:
    using Objects = std::vector<engine::Ref<engine::SceneObject>>;
    engine::Routine Scroll();
    engine::Routine Tunnel(float delay, float fadeTime, float duration);
    void Fade(const engine::Color& fromGround, const engine::Color& toGround, const engine::Color& fromRays,
              const engine::Color& toRays, float duration);

    float _speed = 300000;  // units a second
    float _blockSize = 2000;
    engine::Color _dayBGColor, _daytTreeColor, _nightBGColor, _nightTreeColor;
    Objects tree_groups_normal, tree_groups_thunder, _godRays;

    engine::Color _curBGColor, _curTreeColor, _curGodRayColor;
    Objects _objects;
};
