/*
 * Tells a tap from a hold and runs a fill that shrinks with time. Press and timer share
 * _isPressed: whichever of release and timer comes first clears it, so one press leads to one
 * action at most.
 */
#include "social/hud/CommunicationButton.h"

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "ui/UISound.h"

REFLECT_COMPONENT(CommunicationButton, engine::ui::Widget, FIELDS(_sprite, _fill), CALLS())

void CommunicationButton::Initailize(Action clicked, Action longTouched) {
    _clicked = std::move(clicked);
    _longTouched = std::move(longTouched);
}

void CommunicationButton::Set(std::string_view spriteName) {
    _sprite->SetSpriteName(spriteName);
}

void CommunicationButton::OnPress(bool isDown) {
    if (isDown) {
        _isPressed = true;
        _waiting.Start(*this, WaitForLongTouch());
    } else if (std::exchange(_isPressed, false)) {
        _waiting.Stop();
        UISound::PlayClick(UISound::ClickType::ButtonDefault);
        if (_clicked)
            _clicked();
    }
}

engine::Routine CommunicationButton::WaitForLongTouch() {
    constexpr float LongTouch = 0.5f;
    co_await engine::Seconds(LongTouch);
    // The flag is cleared even if there is no action for a hold, so the release after half a
    // second does nothing.
    if (std::exchange(_isPressed, false) && _longTouched)
        _longTouched();
}

void CommunicationButton::StartFillAmount(float time, std::function<bool()> checkFunc, Action callback) {
    _filling.Start(*this, Fill(time, std::move(checkFunc), std::move(callback)));
}

// The functions are taken by value, as the routine outlives the call that starts it. Both must be
// set, for they are called unchecked.
engine::Routine CommunicationButton::Fill(float time, std::function<bool()> checkFunc, Action callback) {
    _fill->Object().SetActive(true);
    const float since = engine::Time::Now;
    for (float ratio = 1; ratio > 0 && checkFunc();) {
        // One second into a time of 4 the ratio is 0.75. The callback isn't told whether the time
        // ran out or the check failed.
        ratio = 1 - std::min(1.f, (engine::Time::Now - since) / time);
        _fill->SetFillAmount(ratio);
        co_await engine::NextFrame();
    }
    _fill->Object().SetActive(false);
    callback();
}
