/*
 * Turns parts of atlas pictures into quads for a widget's geometry. Both DrawSprite overloads
 * first let Cut clip the wanted part to the content inside the picture's margins, then place the
 * remaining rectangle in their own way, by pivot and angle or between four corners. AddQuad
 * finally appends four vertices, texture coordinates and colours, so the three lists grow in step.
 */
#include "uikit/CustomFillSprite.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/objects/ReflectComponent.h"

using engine::Rect;
using engine::Vec3;
using engine::ui::AtlasSprite;
using engine::ui::Colors;
using engine::ui::Uvs;
using engine::ui::Verts;

REFLECT_COMPONENT(CustomFillSprite, engine::ui::Sprite, FIELDS(), CALLS())

Point2 CustomFillSprite::GetSize(const AtlasSprite& sprite) {
    const Vec2 full = sprite.FullSize();
    return {static_cast<int>(full.x), static_cast<int>(full.y)};
}

// On success covered holds fractions of the part, for placing the corners, and picture holds the
// matching area of the texture. On false neither is filled and the callers draw nothing.
bool CustomFillSprite::Cut(const AtlasSprite* sprite, const Rect& part, Rect& covered, Rect& picture) const {
    if (!sprite || !Atlas() || part.Width <= 0 || part.Height <= 0)
        return false;
    const Vec2 full = sprite->FullSize();
    // These sizes are divisors below.
    if (full.x <= 0 || full.y <= 0 || sprite->Width <= 0 || sprite->Height <= 0)
        return false;
    // The content inside the margins, and what the part has of it.
    const Rect content{static_cast<float>(sprite->PaddingLeft) / full.x,
                       static_cast<float>(sprite->PaddingBottom) / full.y, static_cast<float>(sprite->Width) / full.x,
                       static_cast<float>(sprite->Height) / full.y};
    const float left = std::max(content.X, part.X), right = std::min(content.Right(), part.Right());
    const float bottom = std::max(content.Y, part.Y), top = std::min(content.Top(), part.Top());
    if (left > right || bottom > top)
        return false;
    // With a full width of 100, a left margin of 10 and a content width of 80, the content spans
    // 0.1 to 0.9. The part from 0 to 0.5 keeps 0.1 to 0.5, so covered starts at 0.2 and is 0.8
    // wide, and picture takes the left half of the texture area.
    covered = {(left - part.X) / part.Width, (bottom - part.Y) / part.Height, (right - left) / part.Width,
               (top - bottom) / part.Height};
    const Rect whole = Atlas()->PictureArea(*sprite);
    picture = {whole.X + whole.Width * (left - content.X) / content.Width,
               whole.Y + whole.Height * (bottom - content.Y) / content.Height,
               whole.Width * (right - left) / content.Width, whole.Height * (top - bottom) / content.Height};
    return true;
}

void CustomFillSprite::AddQuad(Verts& verts, Uvs& uvs, Colors& colors, const std::array<Vec2, 4>& corners,
                               const Rect& picture, const engine::Color& color) {
    for (const Vec2& corner : corners)
        verts.emplace_back(corner, 0);
    // The order is that of the corners: lower left, upper left, upper right, lower right. Another
    // order would twist or mirror the picture.
    uvs.insert(uvs.end(), {{picture.X, picture.Y},
                           {picture.X, picture.Top()},
                           {picture.Right(), picture.Top()},
                           {picture.Right(), picture.Y}});
    const engine::Color& tint = Color();
    // The widget's colour multiplies the given one, but its opacity comes in through FinalAlpha
    // instead of its own A.
    colors.insert(colors.end(), 4, {color.R * tint.R, color.G * tint.G, color.B * tint.B, color.A * FinalAlpha()});
}

void CustomFillSprite::DrawSprite(Verts& verts, Uvs& uvs, Colors& colors, const DrawParam& param) {
    Rect covered, picture;
    if (!Cut(param.Sprite, param.Rect, covered, picture))
        return;
    const float angle = param.Angle * std::numbers::pi_v<float> / 180;
    // The axes of the turned part, as long as its sides. At 90 degrees right becomes (0, Size.x)
    // and up becomes (-Size.y, 0).
    const Vec2 right = Vec2(std::cos(angle), std::sin(angle)) * param.Size.x;
    const Vec2 up = Vec2(-std::sin(angle), std::cos(angle)) * param.Size.y;
    const auto at = [&](float u, float v) {
        // The pivot itself lands on Position: with a pivot of 0.5 and 0.5, at(0.5, 0.5) adds
        // nothing.
        return param.Position + right * (u - param.Pivot.x) + up * (v - param.Pivot.y);
    };
    AddQuad(verts, uvs, colors,
            {at(covered.X, covered.Y), at(covered.X, covered.Top()), at(covered.Right(), covered.Top()),
             at(covered.Right(), covered.Y)},
            picture, param.Color);
}

void CustomFillSprite::DrawSprite(Verts& verts, Uvs& uvs, Colors& colors, const AtlasSprite* sprite,
                                  const Corners& corners, const engine::Color& color, const Rect& part) {
    Rect covered, picture;
    if (!Cut(sprite, part, covered, picture))
        return;
    const auto at = [&](float u, float v) {
        // Interpolates along the lower and the upper edge by u, then between these two points by
        // v. The depth of the corners is dropped.
        const Vec2 below = Vec2(corners[0]) + Vec2(corners[3] - corners[0]) * u;
        const Vec2 above = Vec2(corners[1]) + Vec2(corners[2] - corners[1]) * u;
        return below + (above - below) * v;
    };
    AddQuad(verts, uvs, colors,
            {at(covered.X, covered.Y), at(covered.X, covered.Top()), at(covered.Right(), covered.Top()),
             at(covered.Right(), covered.Y)},
            picture, color);
}
