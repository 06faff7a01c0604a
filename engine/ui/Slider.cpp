/*
 * Turns the place of a touch into a value from 0 to 1 and shows it with the thumb and the fill.
 * Presses and drags both go through FollowTouch to SetValue, which shows the value before it tells
 * the listeners.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/events/SignalType.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Space.h"
#include "engine/ui/TouchRouter.h"

namespace engine::ui {

REFLECT_COMPONENT(Slider, Component, FIELDS((_value, "Value"), Thumb, Fill, Changed), CALLS())

void Slider::SetValue(float value, bool notifies) {
    // Clamped before the comparison, so dragging on beyond an end does not notify again.
    value = std::clamp(value, 0.0f, 1.0f);
    const bool hasChanged = std::exchange(_value, value) != value;
    Show();
    if (hasChanged && notifies)
        Changed();
}

void Slider::OnPress(bool isDown) {
    if (isDown)
        FollowTouch();
}

void Slider::OnDrag(Vec2) {
    FollowTouch();
}

void Slider::OnEnable() {
    Show();
    if (auto* widget = Object().Get<Widget>()) {
        // Removed first, so that enabling again does not add a second listener.
        widget->Changed.Remove(*this);
        widget->Changed.Add(*this, [this](Widget*) { Show(); });  // it may have another length now
    }
}

void Slider::FollowTouch() {
    const auto* widget = Object().Get<Widget>();
    if (!widget || widget->Width() <= 0)
        return;
    const Vec2 pixels = TouchRouter::CurrentTouch ? TouchRouter::CurrentTouch->Position : TouchRouter::LastPosition;
    // With a left edge of -100 and a width of 200, a touch at 50 gives 0.75.
    SetValue((TouchRouter::ScreenToLocal(pixels, Place()).x - widget->LocalRect().X) / widget->LocalRect().Width);
}

void Slider::Show() {
    const auto* widget = Object().Get<Widget>();
    if (!widget)
        return;
    const Rect area = widget->LocalRect();
    if (Thumb)
        Thumb->Place().SetLocalPosition({std::round(area.X + _value * area.Width), area.Center().y, 0});
    if (Fill)
        Fill->SetWidth(static_cast<int>(std::lround(_value * area.Width)));
}
}
