/*
 * Builds flat grids and lays sixteen of them out as the water of a chunk. Init creates the tiles
 * once, each with a mesh of its own; Show then moves the chunk, switches tiles on or off and
 * replaces their vertex colours. WaterTile uses the same mesh builder for a single tile placed by
 * hand.
 */
#include "world/WaterChunk.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/World.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(WaterTile, engine::Component, FIELDS(TileIndex), CALLS())

namespace {
constexpr int TilesInRow = 4;
constexpr float TileSize = static_cast<float>(TerrainA6::ChunkWidth) / TilesInRow;
}

std::shared_ptr<engine::Mesh> CreateWaterMesh(int column, int row, int squares) {
    auto mesh = std::make_shared<engine::Mesh>();
    const auto count = static_cast<float>(squares);
    const auto stride = static_cast<std::uint32_t>(squares + 1);
    for (int y = 0; y <= squares; ++y)
        for (int x = 0; x <= squares; ++x) {
            const engine::Vec2 place = engine::Vec2(x, y) / count;
            mesh->Positions.push_back({place.x, 0, place.y});
            // The whole chunk spans 0 to 1: the middle of a tile in column 1 has 1.5 / 4 = 0.375.
            mesh->Uvs.push_back((engine::Vec2(column, row) + place) / static_cast<float>(TilesInRow));
            const auto vertex = static_cast<std::uint32_t>(x) + static_cast<std::uint32_t>(y) * stride;
            // The last row and column only close the cells before them. With 2 squares the stride
            // is 3, and vertex 0 starts the triangles 0, 3, 4 and 0, 4, 1.
            if (x < squares && y < squares)
                for (const std::uint32_t corner :
                     {vertex, vertex + stride, vertex + stride + 1, vertex, vertex + stride + 1, vertex + 1})
                    mesh->Parts[0].push_back(corner);
        }
    mesh->UpdateBounds();
    return mesh;
}

void WaterTile::OnCreate() {
    constexpr int Squares = 2;
    auto& renderer = Object().GetOrAdd<engine::MeshRenderer>();
    // TileIndex 6 is column 2, row 1.
    renderer.Shape = CreateWaterMesh(TileIndex % TilesInRow, TileIndex / TilesInRow, Squares);
    renderer.Shape->Colors.assign(renderer.Shape->Positions.size(), engine::Color{});
}

void WaterChunk::Init(std::shared_ptr<engine::Material> material, int squares) {
    for (int i = 0; i < Tiles; ++i) {
        const int column = i % TilesInRow, row = i / TilesInRow;
        engine::SceneObject& tile = Object().Owner().Create("WaterTile", &Object());
        // A mesh starts at its tile's origin, so columns run from -2 to +2 tile sizes and the
        // chunk's object is in the middle.
        tile.Place().SetLocalPosition(engine::Vec3(column - TilesInRow / 2, 0, row - TilesInRow / 2) * TileSize);
        tile.Place().SetLocalScale({TileSize, 1, TileSize});
        auto& renderer = tile.AddComponent<engine::MeshRenderer>();
        renderer.Shape = CreateWaterMesh(column, row, squares);
        renderer.SetSharedMaterial(material);
        _waterTiles[static_cast<std::size_t>(i)] = &renderer;
    }
}

void WaterChunk::SetMaterial(const std::shared_ptr<engine::Material>& material) {
    for (engine::MeshRenderer* tile : _waterTiles)
        tile->SetSharedMaterial(material);
}

void WaterChunk::Show(const engine::Vec3& position, const std::array<bool, Tiles>& tileExist,
                      std::span<const std::vector<engine::Color>, Tiles> colors) {
    Object().SetActive(true);
    Place().SetPosition(position);
    for (std::size_t i = 0; i < Tiles; ++i) {
        _waterTiles[i]->Object().SetActive(tileExist[i]);
        if (!tileExist[i])
            continue;
        // The count and order must be those of CreateWaterMesh, row by row: nine colours for 2
        // squares.
        _waterTiles[i]->Shape->Colors = colors[i];
        _waterTiles[i]->Shape->Changed();
    }
}
