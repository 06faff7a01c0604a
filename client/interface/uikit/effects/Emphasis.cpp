/*
 * Draws three layers into one set of quads, each with its own pace within the cycle that
 * EffectWidget runs. Sample turns the common ratio into a time for each layer, which drives the
 * alpha of the glow and the border and the position of the shine. Later quads follow earlier ones
 * in the buffers, so the glow comes first and the border last. A layer without a picture is left
 * out.
 */
#include "uikit/effects/Emphasis.h"

#include <algorithm>
#include <array>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/ui/Atlas.h"

using engine::Rect;
using engine::ui::AtlasSprite;
using engine::ui::Colors;
using engine::ui::Uvs;
using engine::ui::Verts;

namespace ButtonEffect {

REFLECT(Emphasis::Margins, Left, Right, Bottom, Top)
REFLECT_COMPONENT(Emphasis, EffectWidget,
                  FIELDS(_glitter, _glitterDurationRatio, _border, _borderDurationRatio, _borderAlpha, _borderMargins,
                         _background, _backgroundDurationRatio, _backgroundAlpha, _bgMargins),
                  CALLS())

namespace {
const AtlasSprite* PictureOf(const SpriteData& data) {
    return data.atlas ? data.atlas->Sprite(data.sprite) : nullptr;
}

// A layer with a share of the cycle runs faster and then holds its end: with a share of 0.5, a
// ratio of 0.25 gives 0.5, and everything from 0.5 on gives 1.
float LayerTime(float ratio, float durationRatio) {
    return durationRatio > 0 ? std::clamp(ratio / durationRatio, 0.0f, 1.0f) : ratio;
}
}

// One material serves all three layers and is taken from the shine's atlas, so that atlas has to
// be set even if only the others are to be seen.
std::shared_ptr<engine::Material> Emphasis::Material() const {
    return _glitter.atlas ? _glitter.atlas->SpriteMaterial : nullptr;
}

Rect Emphasis::Around(const Margins& margins) const {
    const Rect own = LocalRect();
    return {own.X - margins.Left, own.Y - margins.Bottom, own.Width + margins.Left + margins.Right,
            own.Height + margins.Bottom + margins.Top};
}

// Fades with everything that lies around the button.
engine::Color Emphasis::Tinted(const engine::Color& tint, float alpha) const {
    const engine::Color own = DrawnColor();
    return {own.R * tint.R, own.G * tint.G, own.B * tint.B, own.A * tint.A * alpha};
}

void Emphasis::Sample(float ratio, Verts& verts, Uvs& uvs, Colors& colors) {
    if (const AtlasSprite* glow = PictureOf(_background)) {
        const float alpha = _backgroundAlpha.At(LayerTime(ratio, _backgroundDurationRatio));
        engine::ui::AddQuad(verts, uvs, colors, Around(_bgMargins), _background.atlas->PictureArea(*glow),
                            Tinted(_background.color, alpha));
    }
    DrawGlitter(LayerTime(ratio, _glitterDurationRatio), verts, uvs, colors);
    DrawBorder(LayerTime(ratio, _borderDurationRatio), verts, uvs, colors);
}

// A band as wide as its picture, from left of the button to right of it; only what lies on the button is drawn.
void Emphasis::DrawGlitter(float time, Verts& verts, Uvs& uvs, Colors& colors) const {
    const AtlasSprite* sprite = PictureOf(_glitter);
    if (!sprite || sprite->Width <= 0)
        return;
    const Rect own = LocalRect(), picture = _glitter.atlas->PictureArea(*sprite);
    const auto width = static_cast<float>(sprite->Width);
    // The band starts just left of the button and ends just right of it, so it is out of sight at
    // both 0 and 1. On a button from 0 to 100 with a picture 20 wide, left runs from -20 to 100
    // and is 40 at half time.
    const float left = own.X - width + (own.Width + width) * time;
    const float from = std::max(left, own.X), to = std::min(left + width, own.Right());
    if (from >= to)
        return;
    // The picture is cut by the same shares as the band. With left at -8 and a width of 20, from
    // is 0 and to is 12, so the part begins at 0.4 of the picture and takes 0.6 of it.
    const Rect covered{picture.X + picture.Width * (from - left) / width, picture.Y,
                       picture.Width * (to - from) / width, picture.Height};
    engine::ui::AddQuad(verts, uvs, colors, {from, own.Y, to - from, own.Height}, covered, Tinted(_glitter.color, 1));
}

// The picture's borders keep their size; nothing is drawn in the middle.
void Emphasis::DrawBorder(float time, Verts& verts, Uvs& uvs, Colors& colors) const {
    const AtlasSprite* sprite = PictureOf(_border);
    if (!sprite || sprite->Width <= 0 || sprite->Height <= 0)
        return;
    const Rect frame = Around(_borderMargins), picture = _border.atlas->PictureArea(*sprite);
    // Gives the four edges of three strips, outer ones of fixed size and a middle that takes the
    // rest. From 10 with length 100 and borders of 8 and 12, they are 10, 18, 98 and 110. Negative
    // borders count as 0.
    const auto cuts = [](float from, float length, int low, int high, float scale) {
        const float first = static_cast<float>(std::max(low, 0)) * scale;
        const float last = static_cast<float>(std::max(high, 0)) * scale;
        return std::array{from, from + first, from + length - last, from + length};
    };
    // Borders are given in pixels of the sprite; these factors turn them into units of the picture
    // area, so u and v cut the picture where x and y cut the frame.
    const float pixelX = picture.Width / static_cast<float>(sprite->Width);
    const float pixelY = picture.Height / static_cast<float>(sprite->Height);
    const auto x = cuts(frame.X, frame.Width, sprite->BorderLeft, sprite->BorderRight, 1);
    const auto y = cuts(frame.Y, frame.Height, sprite->BorderBottom, sprite->BorderTop, 1);
    const auto u = cuts(picture.X, picture.Width, sprite->BorderLeft, sprite->BorderRight, pixelX);
    const auto v = cuts(picture.Y, picture.Height, sprite->BorderBottom, sprite->BorderTop, pixelY);
    const engine::Color color = Tinted(_border.color, _borderAlpha.At(time));
    for (std::size_t i = 0; i < 3; ++i)
        for (std::size_t j = 0; j < 3; ++j)
            if (i != 1 || j != 1)
                engine::ui::AddQuad(verts, uvs, colors, Rect::Between({x[i], y[j]}, {x[i + 1], y[j + 1]}),
                                    Rect::Between({u[i], v[j]}, {u[i + 1], v[j + 1]}), color);
}
}
