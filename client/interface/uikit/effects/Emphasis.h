#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Rect.h"
#include "uikit/SpriteData.h"
#include "uikit/effects/EffectWidget.h"

namespace engine::ui {
struct AtlasSprite;
}

namespace ButtonEffect {

// Draws the eye to a button: a glow that swells, a shine that sweeps across it, and a frame that pulses. All three
// pictures come from one atlas.
class Emphasis : public EffectWidget {
public:
    struct Margins {
        float Left = 0, Right = 0, Bottom = 0, Top = 0;  // beyond the button
        REFLECTED
    };

    std::shared_ptr<engine::Material> Material() const override;

    REFLECTED_COMPONENT(Emphasis)

protected:
    void Sample(float ratio, engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

private:
    engine::Rect Around(const Margins& margins) const;
    engine::Color Tinted(const engine::Color& tint, float alpha) const;
    void DrawGlitter(float time, engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) const;
    void DrawBorder(float time, engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) const;

    SpriteData _glitter;
    float _glitterDurationRatio = 0;  // share of the cycle in which it moves; 0 for all of it
    SpriteData _border;
    float _borderDurationRatio = 0;
    engine::Curve _borderAlpha;
    Margins _borderMargins;
    SpriteData _background;
    float _backgroundDurationRatio = 0;
    engine::Curve _backgroundAlpha;
    Margins _bgMargins;
};
}
