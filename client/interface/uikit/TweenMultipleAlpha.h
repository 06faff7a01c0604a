#pragma once

#include "engine/ui/Tweens.h"

// For scenes that others make: fades all materials of something in the world together.
class TweenMultipleAlpha : public engine::ui::TweenOf<TweenMultipleAlpha, float> {
public:
    TweenMultipleAlpha() { From = To = 1; }
    float Value() const;  // 1 for an object that shows nothing
    void SetValue(float alpha);

    REFLECTED_COMPONENT(TweenMultipleAlpha)
};
