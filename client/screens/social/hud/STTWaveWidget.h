#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace engine::ui {
class Sprite;
}

// Bars that rise and fall with the player's voice.
class STTWaveWidget : public engine::Component {
public:
    void VolumeChanged(float rmsdB);

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(STTWaveWidget)

private:
    struct WaveTween {
        int WaveBarHeight = 0;
        float Duration = 0;  // seconds, down and up again each
        double StartedTime = 0;
    };
    void SetTween(std::size_t index);

    std::vector<engine::Ref<engine::ui::Sprite>> _waveSprites;
    float _speed = 0.4f;
    float _speedRandomRange = 0.2f;
    float _latestVolume = 0;         // 1 for a loud voice
    std::vector<WaveTween> _tweens;  // one for each bar
};
