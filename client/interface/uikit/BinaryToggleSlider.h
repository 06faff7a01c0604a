#pragma once

#include <optional>
#include <vector>

#include "core/CoroutineBinder.h"
#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"

namespace engine::ui {
class Tweener;
class Widget;
}

// A switch whose knob is tapped or dragged, and snaps to one end.
class BinaryToggleSlider : public engine::Component, public engine::ui::TouchHandler {
public:
    engine::Signal<bool> ValueChanged;        // by the player, or by Set if it says so
    engine::Signal<float> ValueRatioChanged;  // at every step of the knob

    void Set(float targetRatio, bool sendEvent, bool playAnimation);
    bool Value() const { return _ratio > 0.5f; }
    float Ratio() const { return _ratio; }  // 0 at the end for "off", 1 at that for "on"
    void SetRatio(float ratio);
    void SetSuppressed(bool isSuppressed);
    engine::ui::Widget* Widget() const;

    void OnClick() override;
    void OnPress(bool isDown) override;
    void OnDrag(engine::Vec2 delta) override;
    void OnEnable() override { MoveTo(_ratio); }
    void OnDisable() override;

    REFLECTED_COMPONENT(BinaryToggleSlider)

private:
    float RatioUnderTouch() const;
    void MoveTo(float ratio);
    engine::Routine Snap(float target);
    void StopSnap();

    engine::Ref<engine::SceneObject> _visualIcon;  // the knob
    float _sliderPadding = 0;                      // between its ends and those of the widget
    float _animationDuration = 0.5f;
    bool _isHorizontal = true;
    std::vector<engine::Ref<engine::ui::Tweener>> _tweeners;  // what else changes with it

    float _ratio = 0;
    std::optional<float> _snapTarget;  // while it is on its way
    CoroutineBinder _snapSequence;
    bool _isDraged = false;
    bool _suppressed = false;
};
