#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace engine::ui {
class Widget;
}

// Base of everything that hides the world for a while. A curtain opens by itself when its object becomes active, and
// tells how far it is.
class LoadingCurtainBase : public engine::Component {
public:
    enum class LoadingState { Open, Closing, Closed };

    float Duration = 0.5f;  // seconds of a fade
    std::function<void(LoadingState)> StateChanged;

    LoadingState State() const { return _state; }
    engine::ui::Widget* Widget();

    REFLECTED_COMPONENT(LoadingCurtainBase)

protected:
    void SetState(LoadingState state);
    engine::Routine Fadein();
    engine::Routine Fadeout();

private:
    LoadingState _state = LoadingState::Open;
    engine::Ref<engine::ui::Widget> _widget;
};
