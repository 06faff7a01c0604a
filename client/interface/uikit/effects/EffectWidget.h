#pragma once

#include "engine/ui/Widget.h"

// Base of effects that draw themselves anew in every frame of a cycle.
class EffectWidget : public engine::ui::Widget {
public:
    bool IsLoop = true;  // otherwise it disables itself after one cycle
    float Duration = 1;  // seconds in which it moves
    float Delay = 0;     // seconds for which it then holds its end

    void Play(float ratio = 0);  // from there on
    void Stop() { SetEnabled(false); }

    void OnFrame() override;
    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) final;

    REFLECTED_COMPONENT(EffectWidget)

protected:
    // Appends its quads as they are at a moment of the cycle, from 0 to 1.
    virtual void Sample(float ratio, engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) = 0;

private:
    float _timer = 0;
};
