#pragma once

#include <functional>

#include "engine/ui/Tweener.h"

// A tween that changes nothing itself: it tells somebody how far it is.
class TweenTick : public engine::ui::Tweener {
public:
    using TickCallback = std::function<void(float factor, bool isFinished)>;

    static TweenTick& Begin(engine::SceneObject& target, float duration, TickCallback callback);

    REFLECTED_COMPONENT(TweenTick)

protected:
    void Apply(float factor, bool isFinished) override;

private:
    TickCallback _callback;
};
