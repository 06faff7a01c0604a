#pragma once

#include "core/Point2.h"
#include "engine/math/Rect.h"
#include "engine/math/Vectors.h"

namespace engine::ui {
class TextureWidget;
struct Geometry;
}

// What is painted on the tiles around the player: three by three chunks, from the first tile of the first one on. The
// widget lies flat on the ground, its y along the world's z.
class TileGrid {
public:
    static constexpr int TileSize = 200;
    static constexpr int Tiles = 48;  // along each edge

    static Point2 GetTileOffset();                         // the world tile of the first one
    static engine::Vec3 PositionOf(const Point2& offset);  // where its corner is in the scene

    static void Prepare(engine::ui::TextureWidget& widget);

    // Appends to the picture; what is clear is left out. Places count in units from the first tile.
    static void DrawQuad(engine::ui::Geometry& geometry, const engine::Rect& place, const engine::Color& color);
    static void DrawLines(engine::ui::Geometry& geometry, const engine::Rect& area, float size,
                          const engine::Color& color);  // between its tiles
    static void DrawBorder(engine::ui::Geometry& geometry, const engine::Rect& area, float size,
                           const engine::Color& color);
};
