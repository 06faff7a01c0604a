/*
 * Moves a row of bars with the loudness of the voice. OnEnable subscribes to the volume and gives
 * each bar a tween, which OnFrame plays down and up again. When a tween ends, SetTween makes the
 * next from the latest volume, so a change reaches a bar only with its next tween.
 */
#include "social/hud/STTWaveWidget.h"

#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "social/speech/SpeechToText.h"

REFLECT_COMPONENT(STTWaveWidget, engine::Component, FIELDS(_waveSprites, _speed, _speedRandomRange), CALLS())

namespace {
constexpr float MinDecibels = -2, MaxDecibels = 10;
constexpr int LowestBar = 4, HighestRise = 32;
}

void STTWaveWidget::OnEnable() {
    SpeechToText::OnRmsChanged.Add(*this, &STTWaveWidget::VolumeChanged);
    _latestVolume = 0;
    _tweens.resize(_waveSprites.size());
    for (std::size_t i = 0; i < _tweens.size(); ++i)
        SetTween(i);
}

void STTWaveWidget::OnDisable() {
    SpeechToText::OnRmsChanged.Remove(*this);
    for (const auto& bar : _waveSprites)
        if (bar)
            bar->SetHeight(LowestBar);
}

void STTWaveWidget::VolumeChanged(float rmsdB) {
    // Maps -2 dB to 0, 4 dB to 0.5 and 10 dB to 1.
    _latestVolume = (rmsdB - MinDecibels) / (MaxDecibels - MinDecibels);
}

void STTWaveWidget::SetTween(std::size_t index) {
    // A volume of 0.5 gives a height of 20 and, with the default speeds, 0.2 to 0.4 seconds; the
    // random part keeps the bars out of step.
    _tweens[index] = {.WaveBarHeight = static_cast<int>(_latestVolume * HighestRise) + LowestBar,
                      .Duration = _latestVolume * _speed + engine::Random::Range(0.0f, _speedRandomRange),
                      .StartedTime = engine::RealTime()};
}

void STTWaveWidget::OnFrame() {
    const double now = engine::RealTime();
    for (std::size_t i = 0; i < _tweens.size(); ++i) {
        const WaveTween tween = _tweens[i];
        const auto passed = static_cast<float>(now - tween.StartedTime);
        if (passed >= 2 * tween.Duration) {
            SetTween(i);
            continue;
        }
        // With a duration of 0.3 the factor is 1 at the start, 0 after 0.3 seconds and 0.5 after
        // 0.45. A duration of 0 does not get to this division, as the check above replaces such a
        // tween.
        const float height = std::abs(1 - passed / tween.Duration);
        _waveSprites[i]->SetHeight(static_cast<int>(height * static_cast<float>(tween.WaveBarHeight - LowestBar)));
    }
}
