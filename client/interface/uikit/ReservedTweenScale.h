#pragma once

#include "engine/ui/Tweens.h"

// A pulse of the size, for actions that wait for their turn. It keeps its strength when the thing itself gets another
// size.
class ReservedTweenScale : public engine::ui::TweenScale {
public:
    void SetInitScale(const engine::Vec3& initScale) {
        From = initScale;
        To = initScale * To;
    }
    void Stop();  // back to the size that it began with

    REFLECTED_COMPONENT(ReservedTweenScale)
};
