/*
 * Declares a gauge whose value is kept apart from its drawn length, so the value is final at once
 * while the bar may still be moving towards it.
 */
#pragma once

#include "core/CoroutineBinder.h"
#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"

namespace engine::ui {
class Widget;
}

// A gauge that the finger sets.
class ScalableGaugeAddon : public engine::Component, public engine::ui::TouchHandler {
public:
    // Carries the clamped value, not the share of the track, and is raised even if the value is
    // the same as before.
    engine::Signal<float> ValueChanged;

    void Init(float minRatio, float maxRatio, float ratio);
    float Set(float value, bool raiseEvent, bool playAnimation);  // answers it within the bounds
    float Value() const { return _value; }

    void OnPress(bool isDown) override;
    void OnDrag(engine::Vec2 delta) override;
    void OnScroll(float steps) override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ScalableGaugeAddon)

private:
    void FollowTouch();
    void Fill(float ratio);
    float Ratio() const;
    engine::Routine AnimateFill();

    float _aniTime = 0.7f;
    // Added to the value per scroll step, in the units of the bounds.
    float _scrollSensitivity = 0.1f;
    engine::Ref<engine::ui::Widget> _gaugeContent;
    bool _isHorizontal = true;
    float _value = 0;
    float _min = 0;
    float _max = 1;
    CoroutineBinder _animatedSequence;
};
