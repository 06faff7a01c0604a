/*
 * Paints the paper of a sea chart in one pass. DrawSheet first works out the outer and inner
 * rectangles and the size of a grid cell, which the other steps read, and then draws frame, marks,
 * compass, grid, folds and stains in a fixed order. The steps take their random numbers from one
 * shared sequence, so a draw added to one of them changes what the later ones get. The world chart
 * and the chart of one sea area differ in cell size, in where the grid begins and in where the
 * folds lie.
 */
#include "map/routes/RoutesViewerBackground.h"

#include <algorithm>
#include <cmath>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"

using engine::Rect;
using engine::Vec2;

REFLECT_COMPONENT(RoutesViewerBackground, RouteChartSheet,
                  FIELDS(_rowColors, _compasOffset, _waveDensity, _waveMinScale, _waveMaxScale, _waveColor,
                         _scatterDensity, _scatterMinScale, _scatterMaxScale),
                  CALLS())
REFLECT_COMPONENT(WorldRoutesBackground, RoutesViewerBackground, FIELDS(_hilightSize, _hilightRatio), CALLS())
REFLECT_COMPONENT(UnstableRoutesBackground, RoutesViewerBackground, FIELDS(_gridCount), CALLS())

namespace {
constexpr float Padding = 8;
constexpr float InnerPadding = 30;
constexpr const char* Waves[] = {"img_sailing_wave1", "img_sailing_wave2"};
constexpr const char* Scatters[] = {"img_scatter_01", "img_scatter_02", "img_scatter_03", "img_scatter_04",
                                    "img_scatter_05"};
constexpr const char* BigStains[] = {"bg_map_grunge_01", "bg_map_grunge_02"};
constexpr const char* SmallStains[] = {"bg_map_grunge_03", "bg_map_grunge_04"};

// Takes the margin off all four sides: a width of 100 inset by 8 becomes 84.
Rect Inset(const Rect& rect, float by) {
    return {rect.X + by, rect.Y + by, rect.Width - 2 * by, rect.Height - 2 * by};
}
}

void RoutesViewerBackground::DrawSheet() {
    OutterRect = Inset(WidgetRect, Padding);
    InnerRect = Inset(WidgetRect, InnerPadding);
    // Has to follow InnerRect, whose height the overrides divide.
    GridSize = GetGridSize();
    // Without colours RowAt would clamp to an upper bound of -1, and with a cell size of 0 the
    // loops of DrawGrids would never advance.
    if (_rowColors.empty() || GridSize <= 0)
        return;
    DrawCorner();
    DrawSide();
    DrawCenter();
    DrawMarks(Waves, _waveDensity, _waveMinScale, _waveMaxScale, _waveColor, false);
    DrawMarks(Scatters, _scatterDensity, _scatterMinScale, _scatterMaxScale, {}, true);
    DrawCompass();
    DrawGrids();
    DrawHighlights();
    DrawGrunge();
}

int RoutesViewerBackground::RowAt(float y) const {
    // Counted from the lower edge of InnerRect. With cells of 100 and five colours, a height of
    // 250 is row 2, while 22 below the edge, where the frame begins, gives -1 and is clamped to 0.
    // Above the last colour, that colour goes on.
    const int row = static_cast<int>(std::floor((y - InnerRect.Y) / GridSize));
    return std::clamp(row, 0, static_cast<int>(_rowColors.size()) - 1);
}

// Where a piece reaches from one row into the next, it changes its colour. The frame takes that of the nearest row.
void RoutesViewerBackground::DrawBackgroundSprite(const Piece& piece, const Rect& place, int rotation) {
    // Also keeps the shares below from being divided by a height of 0.
    if (place.Width <= 0 || place.Height <= 0)
        return;
    const int first = RowAt(place.Y), last = RowAt(place.Top());
    for (int row = first; row <= last; ++row) {
        // The first and last parts end where the piece ends, so the parts cover all of it even
        // outside the rows. With cells of 100, a piece from 50 to 250 is cut at 100 and 200 into
        // shares of 0.25, 0.5 and 0.25.
        const float bottom = row == first ? place.Y : InnerRect.Y + static_cast<float>(row) * GridSize;
        const float top = row == last ? place.Top() : InnerRect.Y + static_cast<float>(row + 1) * GridSize;
        DrawPart(piece, place, {0, (bottom - place.Y) / place.Height, 1, (top - bottom) / place.Height}, rotation,
                 _rowColors[static_cast<std::size_t>(row)]);
    }
}

void RoutesViewerBackground::DrawMarks(std::span<const char* const> names, float density, float minScale,
                                       float maxScale, const engine::Color& color, bool isTurned) {
    // The number follows the area and is split evenly among the names, rounding down: 12 marks for
    // five names make two of each, and 4 make none.
    const int total = static_cast<int>(std::ceil(OutterRect.Width * OutterRect.Height * density));
    for (const char* name : names) {
        const Piece* mark = Find(name);
        for (int i = 0; mark && i < total / static_cast<int>(names.size()); ++i) {
            // Separate declarations fix the order of the draws; as arguments of one call they
            // could be evaluated in either order.
            const float x = Random.NextFloat(), y = Random.NextFloat();
            const float scale = Random.Between(minScale, maxScale);
            DrawCentred(*mark, InnerRect.At({x, y}), scale, isTurned ? static_cast<float>(Random.Next(360)) : 0, color);
        }
    }
}

void RoutesViewerBackground::DrawCompass() {
    if (const Piece* compass = Find("explore_map_compass"))
        Draw({.Sprite = compass,
              .Position = Vec2(InnerRect.X, InnerRect.Top()) + _compasOffset,
              .Size = compass->FullSize(),
              .Pivot = {0, 1}});
}

void RoutesViewerBackground::DrawGrids() {
    constexpr float Beyond = 22;  // on both ends
    constexpr engine::Color LineColor = engine::Color::FromBytes(116, 85, 41, 76);
    const Piece* plain = Find("map_square");
    if (!plain)
        return;
    const Vec2 offset = GridOffset();
    const auto line = [&](const Vec2& at, const Vec2& size) {
        Draw({.Sprite = plain, .Position = InnerRect.Min() + at, .Size = size, .Color = LineColor});
    };
    // An offset of 0 would put the first line on the edge, so it is skipped, and the margin of 1
    // leaves out the line on the far edge even after rounding. A height of 500 with cells of 100
    // gets lines at 100, 200, 300 and 400.
    for (float y = offset.y; y < InnerRect.Height - 1; y += GridSize)
        if (y > 0)
            line({-Beyond, y}, {InnerRect.Width + 2 * Beyond, 1});
    for (float x = offset.x; x < InnerRect.Width - 1; x += GridSize)
        if (x > 0)
            line({x, -Beyond}, {1, InnerRect.Height + 2 * Beyond});
}

// Light and dark quarters, as if the sheet had been folded there.
void RoutesViewerBackground::DrawHighlight(const Vec2& middle, const Vec2& size) {
    const Piece* light = Find("explore_map_highlight");
    if (light) {
        constexpr Vec2 Quarters[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
        for (std::size_t i = 0; i < std::size(Quarters); ++i) {
            // A negative extent reaches left or down from the middle. The clamp stops each quarter
            // at the edge of the sheet: with the middle 50 from the left edge, a quarter meant to
            // be 300 wide gets -50.
            const Vec2 extent = glm::clamp(Quarters[i] * size, OutterRect.Min() - middle, OutterRect.Max() - middle);
            // Upper right and lower left turn white, the other two black.
            const float shade = i % 2 == 0 ? 1.0f : 0.0f;
            Draw({.Sprite = light, .Position = middle, .Size = extent, .Color = {shade, shade, shade, 0.4f}});
        }
    }
    if (const Piece* blot = Find("explore_map_cross_blot"))
        DrawCentred(*blot, middle, 1, 0, {});
}

// Large ones in the corners, small ones along the edges, others wherever there is room.
void RoutesViewerBackground::DrawGrunge() {
    // The stretch between the corner stains, which the later stains keep to. It only ever gets
    // narrower.
    Rect work = OutterRect;
    constexpr Vec2 Corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (const Vec2& corner : Corners) {
        const Piece* stain = Find(BigStains[Random.Next(std::size(BigStains))]);
        if (!stain)
            continue;
        const float width = stain->FullSize().x;
        // The factor is 1 at the left and bottom and -1 at the right and top, so each stain grows
        // inwards from its corner.
        Draw({.Sprite = stain,
              .Position = OutterRect.At(corner),
              .Size = Vec2(width, OutterRect.Height / 2) * (1.0f - 2.0f * corner)});
        // A left corner moves only the left edge, a right corner only the right one, and the wider
        // stain of a side decides. On a sheet from 8 to 808, stains 200 wide leave 208 to 608.
        const float left = std::max(work.X, corner.x > 0 ? work.X : OutterRect.X + width);
        const float right = std::min(work.Right(), corner.x > 0 ? OutterRect.Right() - width : work.Right());
        work = {left, work.Y, right - left, work.Height};
    }
    // On a narrow sheet the corner stains meet and leave no room.
    if (work.Width <= 0)
        return;
    DrawStainsAlong(work, false);
    DrawStainsAlong(work, true);
    const Piece* stain = Find("bg_map_grunge_05");
    if (!stain)
        return;
    const Vec2 size = stain->FullSize();
    // As many as would cover the stretch side by side: 400 by 300 takes four stains of 200 by 150.
    // Their places are random, so they may still overlap or leave gaps.
    const int count = static_cast<int>(std::ceil(work.Width * work.Height / (size.x * size.y)));
    for (int i = 0; i < count; ++i) {
        const float x = Random.NextFloat(), y = Random.NextFloat(), scale = Random.Between(0.7f, 1.1f);
        DrawCentred(*stain, work.At({x, y}), scale, Random.Between(0, 360), {});
    }
}

void RoutesViewerBackground::DrawStainsAlong(const Rect& work, bool isTop) {
    constexpr float LongestGap = 100;
    float x = Random.NextFloat() * LongestGap;
    // Goes from left to right with a random gap before each stain, and ends at the first one that
    // no longer fits or whose sprite is not found.
    while (const Piece* stain = Find(SmallStains[Random.Next(std::size(SmallStains))])) {
        const Vec2 size = stain->FullSize();
        if (work.Width < x + size.x)
            return;
        const bool isMirrored = Random.Next(2) == 1;
        // A mirrored stain starts at its right end and has a negative width, so it fills the same
        // stretch as a plain one. At the top the negative height lets it hang down.
        Draw({.Sprite = stain,
              .Position = {work.X + x + (isMirrored ? size.x : 0), isTop ? work.Top() : work.Y},
              .Size = size * Vec2(isMirrored ? -1 : 1, isTop ? -1 : 1)});
        x += size.x + Random.NextFloat() * LongestGap;
    }
}

float WorldRoutesBackground::GetGridSize() const {
    // One row for each colour. DrawSheet calls this before it checks for colours, hence the lower
    // bound of 1.
    return InnerRect.Height / static_cast<float>(std::max<std::size_t>(_rowColors.size(), 1));
}

void WorldRoutesBackground::DrawHighlights() {
    // Never less than one cell, so the loop advances. With cells of 100 and a size of 3, an inner
    // width of 1000 gets folds at 300, 600 and 900.
    const float step = GridSize * std::max(1.0f, _hilightSize);
    const Vec2 size(step * std::max(1.0f, _hilightRatio), OutterRect.Height / 2);
    for (float x = step; x <= InnerRect.Width; x += step)
        DrawHighlight({InnerRect.X + x, OutterRect.Center().y}, size);
}

float UnstableRoutesBackground::GetGridSize() const {
    return InnerRect.Height / std::max(1.0f, _gridCount);
}

// A line goes through the middle both ways.
Vec2 UnstableRoutesBackground::GridOffset() const {
    // Half the size, less all whole cells in it. At 900 by 500 with cells of 200 this is 50 and
    // 50, so the upright lines stand at 50, 250 and 450, the last in the middle.
    return glm::mod(InnerRect.Size() / 2.0f, Vec2(GridSize));
}

void UnstableRoutesBackground::DrawHighlights() {
    // Half the sheet each way, so the four quarters reach its edges.
    DrawHighlight(OutterRect.Center(), OutterRect.Size() / 2.0f);
}
