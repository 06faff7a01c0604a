#pragma once

#include "map/routes/ChartRandom.h"
#include "uikit/CustomFillSprite.h"

// The sheet of a sea chart, of any size: a frame of corners and edges around tiles of paper. Those below say how each
// piece is painted.
class RouteChartSheet : public CustomFillSprite {
public:
    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) final;

    REFLECTED_COMPONENT(RouteChartSheet)

protected:
    using Rect = engine::Rect;
    using Piece = engine::ui::AtlasSprite;

    virtual void DrawSheet() = 0;
    virtual void DrawBackgroundSprite(const Piece& piece, const Rect& place, int rotation) = 0;

    void DrawCorner();
    void DrawSide();
    void DrawCenter();

    // A part of a piece that lies turned on the chart; the part is given as fractions of its place.
    void DrawPart(const Piece& piece, const Rect& place, const Rect& part, int rotation, const engine::Color& color);
    void Draw(const DrawParam& param) { DrawSprite(*_verts, *_uvs, *_colors, param); }
    void DrawCentred(const Piece& piece, const Vec2& middle, float scale, float angle, const engine::Color& color);
    const Piece* Find(std::string_view name) const;
    engine::ui::Verts& Verts() { return *_verts; }
    engine::ui::Colors& Colors() { return *_colors; }

    ChartRandom Random;  // begins anew for each drawing
    Rect WidgetRect;

private:
    void DrawStrip(const Rect& strip, int rotation);

    engine::ui::Verts* _verts = nullptr;  // while it is filled
    engine::ui::Uvs* _uvs = nullptr;
    engine::ui::Colors* _colors = nullptr;
};
