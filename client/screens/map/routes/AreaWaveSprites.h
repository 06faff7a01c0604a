#pragma once

#include "uikit/CustomFillSprite.h"

// Pale sheets with edges like waves, on which the known islands lie. They fit any size.

// From the left up to a leaning edge.
class UnstableRoutesWaveSprite : public CustomFillSprite {
public:
    int MinimumWidth() const;  // below it, nothing is drawn

    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

    REFLECTED_COMPONENT(UnstableRoutesWaveSprite)

private:
    float _lean = 0;  // degrees
};

// Between two edges, each in two halves.
class ExpertStableAreaWaveSprite : public CustomFillSprite {
public:
    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

    REFLECTED_COMPONENT(ExpertStableAreaWaveSprite)

private:
    float _lean = 0;
    float _leanMargin = 0;  // how far the halves are set off against each other
};

// With waves all around.
class StableRoutesWaveSprite : public CustomFillSprite {
public:
    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

    REFLECTED_COMPONENT(StableRoutesWaveSprite)
};
