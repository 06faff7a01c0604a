/*
 * Fills sheets of any size from wave pictures at the edges and a plain picture between them. Each
 * OnFill works out corners within the sprite's rectangle and passes them to DrawSprite, whose
 * corner order is lower left, upper left, upper right, lower right of the picture. Giving the
 * corners in another order turns or mirrors the picture, so a few pictures serve several sides.
 * Neighbouring pieces use the same corner values, which keeps the sheet free of gaps.
 */
#include "map/routes/AreaWaveSprites.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"

using engine::Rect;
using engine::Vec2;
using engine::Vec3;
using engine::ui::Colors;
using engine::ui::Uvs;
using engine::ui::Verts;

REFLECT_COMPONENT(UnstableRoutesWaveSprite, CustomFillSprite, FIELDS(_lean), CALLS())
REFLECT_COMPONENT(ExpertStableAreaWaveSprite, CustomFillSprite, FIELDS(_lean, _leanMargin), CALLS())
REFLECT_COMPONENT(StableRoutesWaveSprite, CustomFillSprite, FIELDS(), CALLS())

namespace {
constexpr const char* UpperWave = "stable_area_wave_01";
constexpr const char* Wave = "stable_area_wave_02";
constexpr const char* LyingWave = "stable_area_wave_00";
constexpr const char* White = "map_square";

// Null when the widget has no atlas; the first two sheets draw nothing if a wave picture is
// missing.
const engine::ui::AtlasSprite* PictureOf(const engine::ui::Sprite& widget, const char* name) {
    return widget.Atlas() ? widget.Atlas()->Sprite(name) : nullptr;
}

// How far an edge moves sideways over this height: 45 degrees over 100 units gives 100.
float LeanOf(float degrees, float height) {
    return std::tan(glm::radians(degrees)) * height;
}

Vec3 Corner(float x, float y) {
    return {x, y, 0};
}
}

int UnstableRoutesWaveSprite::MinimumWidth() const {
    const auto* wave = PictureOf(*this, Wave);
    // The wave keeps its picture's width and needs room for the lean as well: 60 wide, at 45
    // degrees and a height of 100, makes 160.
    return wave ? static_cast<int>(wave->FullSize().x + LeanOf(_lean, LocalSize().y)) : 0;
}

void UnstableRoutesWaveSprite::OnFill(Verts& verts, Uvs& uvs, Colors& colors) {
    const auto* wave = PictureOf(*this, Wave);
    // In a narrower area the foot of the wave would start left of the area and the plain part
    // would fold over.
    if (!wave || Width() < MinimumWidth())
        return;
    const Rect area = LocalRect();
    // With a right edge at 400, a breadth of 60 and a minimum of 160, the wave runs from 240 to
    // 300 at the bottom and from 340 to 400 at the top.
    const float breadth = wave->FullSize().x, right = area.Right(), lower = right - static_cast<float>(MinimumWidth());
    // The picture's lower corners go to the top, so it is drawn upside down.
    DrawSprite(verts, uvs, colors, wave,
               {Corner(right - breadth, area.Top()), Corner(lower, area.Y), Corner(lower + breadth, area.Y),
                Corner(right, area.Top())},
               {});
    // The right side of this piece is the left side of the wave, leaning alike.
    DrawSprite(verts, uvs, colors, PictureOf(*this, White),
               {Corner(area.X, area.Y), Corner(area.X, area.Top()), Corner(right - breadth, area.Top()),
                Corner(lower, area.Y)},
               {});
}

void ExpertStableAreaWaveSprite::OnFill(Verts& verts, Uvs& uvs, Colors& colors) {
    const auto* upper = PictureOf(*this, UpperWave);
    const auto* lower = PictureOf(*this, Wave);
    if (!upper || !lower)
        return;
    const Rect area = LocalRect();
    // Both pictures are drawn at the breadth of the upper one, and the lean is taken over half the
    // height because each piece covers one half.
    const float breadth = upper->FullSize().x, half = area.Height / 2, lean = LeanOf(_lean, half);
    const Vec2 size(breadth + lean, half), up(lean, half), across(breadth, 0);
    const auto piece = [&](const auto* sprite, const Vec2& origin, bool isTurned) {
        const Vec3 bottomLeft(origin, 0), topLeft(origin + up, 0), topRight(origin + size, 0),
            bottomRight(origin + across, 0);
        // Starting from the opposite corner turns the picture by 180 degrees, for the left edge.
        if (isTurned)
            DrawSprite(verts, uvs, colors, sprite, {topRight, bottomRight, bottomLeft, topLeft}, {});
        else
            DrawSprite(verts, uvs, colors, sprite, {bottomLeft, topLeft, topRight, bottomRight}, {});
    };
    // The right edge is the left one turned about the centre. In an area of 400 by 200, with
    // breadth 40, lean 20 and margin 10, the left pieces start at (0, 0) and (10, 100), the right
    // ones at (340, 100) and (330, 0).
    const Vec2 lowerLeft = area.Min(), upperLeft = area.Min() + Vec2(_leanMargin, half);
    const Vec2 upperRight = area.Max() - size, lowerRight = area.Max() - Vec2(_leanMargin, half) - size;
    piece(lower, lowerLeft, true);
    piece(upper, upperLeft, true);
    piece(lower, upperRight, false);
    piece(upper, lowerRight, false);
    // Fills from the right side of a left piece to the left side of its partner. In the example
    // above, the lower half runs from 40 to 330 at its bottom and from 60 to 350 at its top.
    const auto fill = [&](const Vec2& left, const Vec2& right) {
        DrawSprite(verts, uvs, colors, PictureOf(*this, White),
                   {Vec3(left + across, 0), Vec3(left + across + up, 0), Vec3(right + up, 0), Vec3(right, 0)}, {});
    };
    fill(lowerLeft, lowerRight);
    fill(upperLeft, upperRight);
}

void StableRoutesWaveSprite::OnFill(Verts& verts, Uvs& uvs, Colors& colors) {
    // Corners as shares of the area, in the order of the picture: lower left, upper left, upper right, lower right.
    struct Piece {
        const char* Sprite;
        Vec2 Corners[4];
        Rect Part;
    };
    // Parts of the picture: Foot takes its height from 0 to 0.28, Body from 0.3 to 1.
    constexpr Rect Whole{0, 0, 1, 1}, Foot{0, 0, 1, 0.28f}, Body{0, 0.3f, 1, 0.7f};
    // The first wave lists its right corners first and so is mirrored; the fourth piece puts its
    // lower corners on top and so is upside down. The two white pieces fill the middle and share
    // their sides with the upright waves, so a share changed in one must be changed in its
    // neighbour.
    const Piece pieces[] = {{Wave, {{0.35f, 0.73f}, {0.35f, 0.93f}, {0.2f, 0.93f}, {0.2f, 0.73f}}, Foot},
                            {LyingWave, {{0.33f, 0.93f}, {0.33f, 1}, {0.62f, 1}, {0.62f, 0.93f}}, Whole},
                            {Wave, {{0.6f, 0.73f}, {0.6f, 0.93f}, {0.785f, 0.93f}, {0.785f, 0.73f}}, Foot},
                            {Wave, {{0.75f, 0.73f}, {0.75f, 0.1f}, {1, 0.1f}, {1, 0.73f}}, Body},
                            {LyingWave, {{0.4f, 0.1f}, {0.4f, 0}, {0.76f, 0}, {0.76f, 0.1f}}, Whole},
                            {Wave, {{0.4f, 0.1f}, {0.3f, 0.73f}, {0, 0.73f}, {0.1f, 0.1f}}, Body},
                            {White, {{0.35f, 0.73f}, {0.35f, 0.93f}, {0.6f, 0.93f}, {0.6f, 0.73f}}, Whole},
                            {White, {{0.4f, 0.1f}, {0.3f, 0.73f}, {0.75f, 0.73f}, {0.75f, 0.1f}}, Whole}};
    const Rect area = LocalRect();
    for (const Piece& piece : pieces) {
        Corners corners;
        // In an area of 400 by 200 that starts at zero, the share (0.35, 0.73) becomes (140, 146).
        for (std::size_t i = 0; i < corners.size(); ++i)
            corners[i] = Vec3(area.At(piece.Corners[i]), 0);
        DrawSprite(verts, uvs, colors, PictureOf(*this, piece.Sprite), corners, {}, piece.Part);
    }
}
