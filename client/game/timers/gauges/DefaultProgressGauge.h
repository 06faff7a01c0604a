/*
 * Declares a bar whose ending has two phases, a flash and then a fade, each with its own length in
 * seconds.
 */
#pragma once

#include "timers/gauges/ProgressGauge.h"

// A bar that flashes when it is full.
class DefaultProgressGauge : public ProgressGauge {
public:
    REFLECTED_COMPONENT(DefaultProgressGauge)

protected:
    void InitGauge() override;
    void DrawGauge(float ratio) override;
    bool EndedGauge(float seconds) override;

private:
    // Its width is that of the full bar.
    engine::Ref<engine::ui::Widget> _background;
    engine::Ref<engine::ui::Widget> _gaugeBar;
    engine::Ref<engine::ui::Widget> _finishEffect;
    float _glitterTime = 0.3f;
    float _hideTime = 0.5f;
};
