#pragma once

#include <memory>

#include "core/KSingleton.h"
#include "engine/math/VectorTypes.h"

namespace engine {
class Mesh;
}

// How far the catapult throws in which the player sits: a ring on the ground. While it stands ready, waves run outwards
// across the ring.
class CatapultRangeView : public KSingleton<CatapultRangeView> {
public:
    void Show(const engine::Vec3& position, float inner, float outer);
    void Hide();
    void ShowWave(bool show);

    void OnFrame() override;

    REFLECTED_COMPONENT(CatapultRangeView)

protected:
    void OnAwake() override;

private:
    void Refresh();
    void RefreshWave();

    float _borderSize = 30;
    engine::Color _color{1, 0.85f, 0.36f, 1};
    float _borderAlpha = 0.8f;
    float _backgroundAlpha = 0.1f;
    float _waveSpeed = 900;  // units a second
    float _waveDelay = 0.6f;
    float _waveSize = 500;

    std::shared_ptr<engine::Mesh> _mesh;
    std::shared_ptr<engine::Mesh> _waveMesh;
    float _innerRadius = 0;
    float _outterRadius = 0;
    bool _waveEnabled = false;
    float _waveStartAt = 0;  // game time; of the wave that runs, or of the next one
};
