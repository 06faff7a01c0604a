/*
 * Places and draws flat overlays on the chunks around the terrain's center chunk. GetTileOffset
 * finds the first tile and PositionOf turns it into a scene position. The drawing methods all end
 * in DrawQuad, which appends, so a caller that redraws has to clear the geometry first.
 */
#include "world/TileGrid.h"

#include "engine/render/Texture.h"
#include "engine/ui/TextureWidget.h"
#include "world/TerrainA6.h"

using engine::Rect;
using engine::ui::Geometry;

Point2 TileGrid::GetTileOffset() {
    const TerrainA6* terrain = TerrainA6::HasInstance() ? TerrainA6::Instance() : nullptr;
    constexpr int ChunkTiles = TerrainA6::NumTilesInChunkX;
    // One chunk back on both axes: center chunk (5, 7) gives chunk (4, 6), times the tiles per
    // chunk.
    return terrain ? (terrain->CenterChunkCoords() - Point2(1, 1)) * ChunkTiles : Point2();
}

engine::Vec3 TileGrid::PositionOf(const Point2& offset) {
    constexpr engine::Vec3 OverTheGround(0, 2, 0);
    return TerrainA6::TilePositionToClientPosition(offset, false) + OverTheGround;
}

void TileGrid::Prepare(engine::ui::TextureWidget& widget) {
    widget.SetMainTexture(engine::Texture::White());
    widget.FillGeometry = false;
    widget.SetDimensions(Tiles * TileSize, Tiles * TileSize);
}

void TileGrid::DrawQuad(Geometry& geometry, const Rect& place, const engine::Color& color) {
    if (color.A > 0)
        engine::ui::AddQuad(geometry.Verts, geometry.Uvs, geometry.Colors, place, {0, 0, 1, 1}, color);
}

void TileGrid::DrawLines(Geometry& geometry, const Rect& area, float size, const engine::Color& color) {
    // Starts one tile in and stops before the far edge, so an area 600 wide gets lines at 200 and
    // 400; the edges are left to DrawBorder.
    for (float x = TileSize; x < area.Width; x += TileSize)
        DrawQuad(geometry, {area.X + x - size / 2, area.Y, size, area.Height}, color);
    for (float y = TileSize; y < area.Height; y += TileSize)
        DrawQuad(geometry, {area.X, area.Y + y - size / 2, area.Width, size}, color);
}

void TileGrid::DrawBorder(Geometry& geometry, const Rect& area, float size, const engine::Color& color) {
    // The strips straddle the edges: with size 10 the left one runs from 5 before the edge to 5
    // past it. Their extra length fills the corners.
    const float x = area.X - size / 2, y = area.Y - size / 2;
    DrawQuad(geometry, {x, y, size, area.Height + size}, color);
    DrawQuad(geometry, {x + area.Width, y, size, area.Height + size}, color);
    DrawQuad(geometry, {x, y, area.Width + size, size}, color);
    DrawQuad(geometry, {x, y + area.Height, area.Width + size, size}, color);
}
