/*
 * Lays a grid over three by three chunks, for a set time or until it is hidden. Enabling the
 * component builds the picture the first time, shows the parent and places it, at once or when the
 * terrain reports that its chunks are loaded. Disabling hides the parent and ends the
 * subscription.
 */
#include "world/TestGrid.h"

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TextureWidget.h"
#include "world/TerrainA6.h"
#include "world/TileGrid.h"

REFLECT_COMPONENT(TestGrid, engine::Component,
                  FIELDS(_texture, _parent, _tileColor, _gridColor, _gridSize, _borderColor, _borderSize),
                  CALLS(ShowGrid, HideGrid))

void TestGrid::ShowGrid(float duration) {
    // While the grid is up, a further call changes nothing, not even the time left.
    if (Enabled())
        return;
    _hideAt = duration > 0 ? engine::Time::Now + duration : 0;
    SetEnabled(true);
}

void TestGrid::HideGrid() {
    SetEnabled(false);
}

void TestGrid::OnEnable() {
    if (!TerrainA6::HasInstance())
        return HideGrid();
    // Built once from the fields as they are now; later changes to colors or sizes do not reach
    // the picture.
    if (!std::exchange(_isInit, true)) {
        TileGrid::Prepare(*_texture);
        MakeGridTexture();
    }
    _parent->SetActive(true);
    TerrainA6::Instance()->LoadingChunksFinished.Add(*this, &TestGrid::OnChunkLoadFinish);
    // While chunks are still loading, the signal does the placing instead.
    if (!TerrainA6::Instance()->IsChunkLoading())
        OnChunkLoadFinish();
}

void TestGrid::OnDisable() {
    if (_parent)
        _parent->SetActive(false);
    if (TerrainA6::HasInstance())
        TerrainA6::Instance()->LoadingChunksFinished.Remove(*this);
}

void TestGrid::OnFrame() {
    if (_hideAt > 0 && engine::Time::Now > _hideAt)
        HideGrid();
}

void TestGrid::MakeGridTexture() {
    constexpr float ChunkSize = TerrainA6::ChunkWidth;
    engine::ui::Geometry& geometry = _texture->Geo;
    geometry.Clear();
    for (int column = 0; column < 3; ++column)
        for (int row = 0; row < 3; ++row) {
            const engine::Rect chunk{static_cast<float>(column) * ChunkSize, static_cast<float>(row) * ChunkSize,
                                     ChunkSize, ChunkSize};
            TileGrid::DrawQuad(geometry, chunk, _tileColor);
            TileGrid::DrawLines(geometry, chunk, static_cast<float>(_gridSize), _gridColor);
            TileGrid::DrawBorder(geometry, chunk, static_cast<float>(_borderSize), _borderColor);
        }
    _texture->MarkChanged();
}

void TestGrid::OnChunkLoadFinish() {
    // The picture counts from the first tile, so following the player takes moving the parent, not
    // a rebuild.
    _parent->Place().SetPosition(TileGrid::PositionOf(TileGrid::GetTileOffset()));
}
