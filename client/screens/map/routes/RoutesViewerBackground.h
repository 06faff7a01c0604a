#pragma once

#include <span>
#include <vector>

#include "map/routes/RouteChartSheet.h"

// A sea chart without its islands: paper in the colours of the climates, from row to row, under a grid, with a compass,
// waves, small drawings and stains. It is one widget, drawn at once and only when its size has changed.
class RoutesViewerBackground : public RouteChartSheet {
public:
    REFLECTED_COMPONENT(RoutesViewerBackground)

protected:
    void DrawSheet() override;
    void DrawBackgroundSprite(const Piece& piece, const Rect& place, int rotation) override;

    virtual float GetGridSize() const = 0;
    virtual Vec2 GridOffset() const { return Vec2(0); }
    virtual void DrawHighlights() = 0;
    void DrawHighlight(const Vec2& middle, const Vec2& size);

    Rect OutterRect, InnerRect;
    float GridSize = 0;
    std::vector<engine::Color> _rowColors;  // from the bottom up

private:
    int RowAt(float y) const;
    void DrawMarks(std::span<const char* const> names, float density, float minScale, float maxScale,
                   const engine::Color& color, bool isTurned);
    void DrawCompass();
    void DrawGrids();
    void DrawGrunge();
    void DrawStainsAlong(const Rect& work, bool isTop);

    Vec2 _compasOffset{0};
    float _waveDensity = 0;  // for each unit of area
    float _waveMinScale = 0.7f;
    float _waveMaxScale = 1.2f;
    engine::Color _waveColor;
    float _scatterDensity = 0;
    float _scatterMinScale = 0.7f;
    float _scatterMaxScale = 1.2f;
};

// Of the whole world, as long as it needs to be.
class WorldRoutesBackground : public RoutesViewerBackground {
public:
    REFLECTED_COMPONENT(WorldRoutesBackground)

protected:
    float GetGridSize() const override;
    void DrawHighlights() override;

private:
    float _hilightSize = 3;  // in rows of the grid
    float _hilightRatio = 1;
};

// Of one sea area, around its middle.
class UnstableRoutesBackground : public RoutesViewerBackground {
public:
    REFLECTED_COMPONENT(UnstableRoutesBackground)

protected:
    float GetGridSize() const override;
    Vec2 GridOffset() const override;
    void DrawHighlights() override;

private:
    float _gridCount = 4;
};
