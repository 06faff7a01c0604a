#pragma once

#include "engine/ui/Sprite.h"

// Three rings that widen and fade, one after the other, where a sign has just appeared.
class PointTargetMakeEffect : public engine::ui::Sprite {
public:
    void Play(float delay);

    void OnFrame() override;
    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

    REFLECTED_COMPONENT(PointTargetMakeEffect)

private:
    float _delay = 0;
    float _animationRatio = 1;  // 1 when it is over
};
