/*
 * Draws one sprite per page along a line, each blended between the normal and the selected look by
 * its nearness to the index. Make and Set only mark the widget as changed, and OnFill builds the
 * row from the stored values.
 */
#include "uikit/PageIndexSprite.h"

#include <cmath>
#include <utility>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Tweens.h"

using engine::ui::Mix;

namespace UI::Util {

REFLECT(PageIndexSprite::ViewPram, Color, Scale)
REFLECT_COMPONENT(PageIndexSprite, CustomFillSprite, FIELDS(_pivot, _direction, _margin, _selected, _normal), CALLS())

void PageIndexSprite::Make(int count) {
    if (std::exchange(_pageCount, count) != count)
        MarkChanged();
}

void PageIndexSprite::Set(float index) {
    if (std::exchange(_index, index) != index)
        MarkChanged();
}

void PageIndexSprite::OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) {
    const engine::ui::AtlasSprite* sprite = SpriteData();
    if (!sprite)
        return;
    // Five dots with a margin of 20 span 80, so a pivot of 0.5 puts the first 40 before the
    // middle.
    const engine::Vec2 first =
        LocalRect().Center() - _direction * _margin * static_cast<float>(_pageCount - 1) * _pivot;
    for (int i = 0; i < _pageCount; ++i) {
        // At index 1.25, dot 1 gets 0.75, dot 2 gets 0.25 and the others 0.
        const float share = std::max(0.0f, 1 - std::abs(_index - static_cast<float>(i)));
        DrawSprite(verts, uvs, colors,
                   {.Sprite = sprite,
                    .Position = first + _direction * _margin * static_cast<float>(i),
                    .Size = LocalSize() * Mix(_normal.Scale, _selected.Scale, share),
                    .Color = Mix(_normal.Color, _selected.Color, share),
                    .Pivot = {0.5f, 0.5f}});
    }
}
}
