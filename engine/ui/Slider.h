#pragma once

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"

namespace engine::ui {

// A value between 0 and 1 that the finger moves along its widget, from left to right. Needs a HitBox.
class Slider : public Component, public TouchHandler {
public:
    float Value() const { return _value; }
    void SetValue(float value, bool notifies = true);
    Signal<> Changed;

    Ref<Widget> Thumb;  // moves along
    Ref<Widget> Fill;   // covers the part up to the thumb

    void OnPress(bool isDown) override;
    void OnDrag(Vec2 delta) override;
    void OnEnable() override;

    REFLECTED_COMPONENT(Slider)

private:
    void FollowTouch();
    void Show();

    float _value = 0;
};
}
