#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace engine::ui {
class Widget;
}

// Base of everything that hides the world for a while. A curtain opens by itself when its object becomes active, and
// tells how far it is: Open while something slow happens, Closing as it fades, Closed when it is gone.
class LoadingCurtainBase : public engine::Component {
public:
    enum class LoadingState { Open, Closing, Closed };

    // The island did not come in time. The player is on his way to the title then, behind the curtain.
    static inline bool IsChunkLoadFailed = false;

    float Duration = 0.5f;  // seconds of a fade
    std::function<void(LoadingState)> StateChanged;

    // Whether the scene begins behind it. The first one that says so is shown.
    virtual bool IsFirst() const { return false; }

    LoadingState State() const { return _state; }
    engine::ui::Widget* Widget();

    REFLECTED_COMPONENT(LoadingCurtainBase)

protected:
    void SetState(LoadingState state);
    engine::Routine Fadein();
    engine::Routine Fadeout();
    engine::Routine FadeAway();  // the end of every curtain: closing, fading, closed

    // Until the ground around the player is there. See IsChunkLoadFailed afterwards.
    static engine::Routine WaitForChunkLoading();

private:
    LoadingState _state = LoadingState::Open;
    engine::Ref<engine::ui::Widget> _widget;
};
