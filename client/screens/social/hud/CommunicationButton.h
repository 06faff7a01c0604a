#pragma once

#include <functional>
#include <string_view>

#include "core/CoroutineBinder.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"

namespace engine::ui {
class Sprite;
}

// A button of the HUD that does one thing when it is tapped and another when it is held. It can show a time run out.
class CommunicationButton : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    using Action = std::function<void()>;

    void Initailize(Action clicked, Action longTouched);
    void Set(std::string_view spriteName);

    // Until the time is over or `checkFunc` says no; then it calls back.
    void StartFillAmount(float time, std::function<bool()> checkFunc, Action callback);

    void OnPress(bool isDown) override;

    REFLECTED_COMPONENT(CommunicationButton)

private:
    engine::Routine WaitForLongTouch();
    engine::Routine Fill(float time, std::function<bool()> checkFunc, Action callback);

    engine::Ref<engine::ui::Sprite> _sprite;
    engine::Ref<engine::ui::Sprite> _fill;
    bool _isPressed = false;
    Action _clicked;
    Action _longTouched;
    CoroutineBinder _waiting;
    CoroutineBinder _filling;
};
