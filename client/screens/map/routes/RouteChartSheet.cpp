/*
 * Paints the sheet of a chart from atlas pieces to fit whatever size the widget has. OnFill stores
 * the output buffers, renews the random numbers and the rectangle, and then calls DrawSheet of the
 * derived class. DrawCorner, DrawSide and DrawCenter work out where pieces lie and hand each place
 * back to the derived class through DrawBackgroundSprite, which can paint it with DrawPart. The
 * buffers are reached through stored pointers, so the drawing methods may run only during a fill.
 */
#include "map/routes/RouteChartSheet.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"

using engine::Vec2;

REFLECT_COMPONENT(RouteChartSheet, CustomFillSprite, FIELDS(), CALLS())

namespace {
constexpr const char* CornerSprite = "bg_map_outline_00";
constexpr const char* SideSprites[] = {"bg_map_outline_01", "bg_map_outline_02", "bg_map_outline_03"};
constexpr const char* CenterSprite = "bg_map";
}

const RouteChartSheet::Piece* RouteChartSheet::Find(std::string_view name) const {
    // Null stands for a missing atlas as well as a missing sprite.
    return Atlas() ? Atlas()->Sprite(name) : nullptr;
}

void RouteChartSheet::OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) {
    _verts = &verts;
    _uvs = &uvs;
    _colors = &colors;
    Random = ChartRandom();
    WidgetRect = LocalRect();
    DrawSheet();
}

// Drawn as the upper left one.
void RouteChartSheet::DrawCorner() {
    const Piece* corner = Find(CornerSprite);
    if (!corner)
        return;
    // The height of the sprite serves for both sides, so corners are square. Y is the bottom edge,
    // and angles run counterclockwise: upper left 0, lower left 90, lower right 180, upper right
    // 270.
    const float size = corner->FullSize().y;
    const float right = WidgetRect.Right() - size, top = WidgetRect.Top() - size;
    DrawBackgroundSprite(*corner, {WidgetRect.X, WidgetRect.Y, size, size}, 90);
    DrawBackgroundSprite(*corner, {WidgetRect.X, top, size, size}, 0);
    DrawBackgroundSprite(*corner, {right, top, size, size}, 270);
    DrawBackgroundSprite(*corner, {right, WidgetRect.Y, size, size}, 180);
}

void RouteChartSheet::DrawSide() {
    const Piece* side = Find(SideSprites[0]);
    if (!side)
        return;
    const float border = side->FullSize().y;
    // The strips leave a square free at both ends for the corners: a sheet of 400 by 300 with a
    // border of 20 has strips 360 and 260 long. This fits without gaps only if corner and edge
    // sprites are equally high.
    const float width = WidgetRect.Width - 2 * border, height = WidgetRect.Height - 2 * border;
    const float left = WidgetRect.X, bottom = WidgetRect.Y;
    DrawStrip({left + border, WidgetRect.Top() - border, width, border}, 0);
    DrawStrip({WidgetRect.Right() - border, bottom + border, border, height}, 270);
    DrawStrip({left + border, bottom, width, border}, 180);
    DrawStrip({left, bottom + border, border, height}, 90);
}

void RouteChartSheet::DrawStrip(const Rect& strip, int rotation) {
    // The first edge piece must exist, which DrawSide checks before it calls. Its length is the
    // step for all the variants, so they should be equally long.
    const float length = Find(SideSprites[0])->FullSize().x;
    const bool isUpright = rotation == 90 || rotation == 270;
    const float whole = isUpright ? strip.Height : strip.Width;
    for (float at = 0; at < whole; at += length) {
        // The last piece is cut to what remains: 250 with pieces of 100 is covered by 100, 100 and
        // 50.
        const float part = std::min(length, whole - at);
        if (const Piece* side = Find(SideSprites[Random.Next(std::size(SideSprites))]))
            DrawBackgroundSprite(*side,
                                 isUpright ? Rect{strip.X, strip.Y + at, strip.Width, part}
                                           : Rect{strip.X + at, strip.Y, part, strip.Height},
                                 rotation);
    }
}

void RouteChartSheet::DrawCenter() {
    const Piece* paper = Find(CenterSprite);
    const Piece* side = Find(SideSprites[0]);
    if (!paper || !side)
        return;
    const float border = side->FullSize().y;
    const float right = WidgetRect.Right() - border, top = WidgetRect.Top() - border;
    const Vec2 size = paper->FullSize();
    // Tiles start at the lower left inside the border and are cut at the right and the top. An
    // inner width of 360 with paper 128 wide gives 128, 128 and 104.
    for (float y = WidgetRect.Y + border; y < top; y += size.y)
        for (float x = WidgetRect.X + border; x < right; x += size.x)
            DrawBackgroundSprite(*paper, {x, y, std::min(size.x, right - x), std::min(size.y, top - y)}, 0);
}

void RouteChartSheet::DrawPart(const Piece& piece, const Rect& place, const Rect& part, int rotation,
                               const engine::Color& color) {
    DrawParam param{.Sprite = &piece, .Color = color, .Angle = static_cast<float>(rotation)};
    param.Position = place.At(part.Min());
    param.Size = place.Size() * part.Size();
    param.Rect = part;
    // The part is given as it lies on the chart, while Rect must say which part of the unturned
    // sprite to show, so it is turned back here. At 90 degrees the left half {0, 0, 0.5, 1}
    // becomes {0, 0.5, 1, 0.5}, the upper half of the sprite. The pivot is the sprite corner that
    // ends up at the lower left of the place, where Position points.
    const float farX = 1 - part.Right(), farY = 1 - part.Top();
    if (rotation == 90) {
        param.Rect = {part.Y, farX, part.Height, part.Width};
        param.Pivot = {0, 1};
    } else if (rotation == 180) {
        param.Rect = {farX, farY, part.Width, part.Height};
        param.Pivot = {1, 1};
    } else if (rotation == 270) {
        param.Rect = {farY, part.X, part.Height, part.Width};
        param.Pivot = {1, 0};
    }
    // Size is measured before turning, so a quarter turn swaps it: what covers 30 by 80 on the
    // chart is drawn as 80 by 30.
    if (rotation == 90 || rotation == 270)
        std::swap(param.Size.x, param.Size.y);
    Draw(param);
}

void RouteChartSheet::DrawCentred(const Piece& piece, const Vec2& middle, float scale, float angle,
                                  const engine::Color& color) {
    Draw({.Sprite = &piece,
          .Position = middle,
          .Size = piece.FullSize() * scale,
          .Color = color,
          .Pivot = {0.5f, 0.5f},
          .Angle = angle});
}
