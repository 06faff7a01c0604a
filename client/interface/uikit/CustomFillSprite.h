#pragma once

#include <array>

#include "core/Point2.h"
#include "engine/ui/Sprite.h"

// Base of widgets that draw themselves out of many pictures of their atlas: their OnFill calls DrawSprite as often as
// they need it, and all of it is drawn at once.
class CustomFillSprite : public engine::ui::Sprite {
public:
    REFLECTED_COMPONENT(CustomFillSprite)

protected:
    using Vec2 = engine::Vec2;
    using Corners = std::array<engine::Vec3, 4>;  // lower left, upper left, upper right, lower right

    struct DrawParam {
        const engine::ui::AtlasSprite* Sprite = nullptr;
        Vec2 Position{0};      // where the pivot comes to lie
        engine::Vec2 Size{0};  // of the part that is drawn
        engine::Color Color;
        engine::Rect Rect{0, 0, 1, 1};  // the part, as fractions of the picture with its margins
        Vec2 Pivot{0};                  // fractions of the part
        float Angle = 0;                // degrees, counter-clockwise
    };

    static Point2 GetSize(const engine::ui::AtlasSprite& sprite);  // with its margins

    void DrawSprite(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors, const DrawParam& param);
    // Stretched between four corners.
    void DrawSprite(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors,
                    const engine::ui::AtlasSprite* sprite, const Corners& corners, const engine::Color& color,
                    const engine::Rect& part = {0, 0, 1, 1});

private:
    // What a part of a picture covers: of itself, and of the texture. False when nothing of it is left.
    bool Cut(const engine::ui::AtlasSprite* sprite, const engine::Rect& part, engine::Rect& covered,
             engine::Rect& picture) const;
    void AddQuad(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors,
                 const std::array<Vec2, 4>& corners, const engine::Rect& picture, const engine::Color& color);
};
