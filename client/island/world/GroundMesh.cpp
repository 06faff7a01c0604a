/*
 * Builds a flat grid of separate squares once, then only rewrites the blend weights when a chunk
 * gets new biomes. GenerateTileMesh numbers the grounds in use, gives the material one texture for
 * each, and works out at every corner how much each texture counts there. The weights travel to
 * the shader in the vertex colours and the second texture coordinates. Vertices are written in the
 * same order in both passes, tile by tile and corner by corner.
 */
#include "world/GroundMesh.h"

#include <algorithm>

#include "core/Point2.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "world/TerrainA6.h"

using engine::Concat;
using Shared::Region::Biome;

namespace {

constexpr int Tiles = TerrainA6::NumTilesInChunkX;
constexpr int Row = ChunkData::NumTilesInBiomes;
// Index order and weights both rely on this order.
constexpr Point2 Dirs[] = {{0, 0}, {0, 1}, {1, 0}, {1, 1}};  // the corners of a tile

// Rivers and lakes lie on the same ground.
std::size_t GroundOf(std::uint8_t masked) {
    // Both share one texture slot, so a river that meets a lake shows no blend and uses up no
    // second texture.
    const Biome biome = TerrainA6::GetUnmaskedBiome(masked);
    return static_cast<std::size_t>(biome == Biome::River ? Biome::Lake : biome);
}

// Each square is a little larger than its tile, so that no gap shows between them.
constexpr float QuadSize = 201.5635f;
}

GroundMesh::GroundMesh(std::shared_ptr<engine::Mesh> mesh, std::shared_ptr<engine::Material> material)
    : _terrainMesh(std::move(mesh)), _terrainMaterial(std::move(material)) {
    InitTerrainMesh();
}

void GroundMesh::InitTerrainMesh() {
    engine::Mesh& mesh = *_terrainMesh;
    mesh.Clear();
    for (int y = 0; y < Tiles; ++y)
        for (int x = 0; x < Tiles; ++x) {
            // Squares share no vertices, as neighbours need different texture coordinates at the
            // same corner.
            const auto first = static_cast<std::uint32_t>(mesh.Positions.size());
            for (const Point2& corner : Dirs) {
                const auto along = [&](int tile, int side) {
                    // Tile `Tiles / 2` begins at 0, which puts the middle of the ground at the
                    // object's origin.
                    return static_cast<float>((tile - Tiles / 2) * TerrainA6::SingleTileSize) +
                           static_cast<float>(side) * QuadSize;
                };
                mesh.Positions.push_back({along(x, corner.x), 0, along(y, corner.y)});
                // The picture covers two by two tiles.
                mesh.Uvs.push_back({static_cast<float>(x % 2) * 0.25f + static_cast<float>(corner.x) * 0.249f,
                                    static_cast<float>(y % 2) * 0.5f + static_cast<float>(corner.y) * 0.499f});
            }
            // Two triangles, (0,0) (1,1) (1,0) and (0,1) (1,1) (0,0). They wind the same way, so
            // both face the same side.
            for (const std::uint32_t vertex : {0, 3, 2, 1, 3, 0})
                mesh.Parts[0].push_back(first + vertex);
        }
    // Sized here because AssignTileWeightAndUVs writes by index and doesn't grow them.
    mesh.Colors.resize(mesh.Positions.size());
    mesh.Uvs1.resize(mesh.Positions.size());
    mesh.UpdateBounds();
    mesh.Changed();
}

void GroundMesh::GenerateTileMesh(const Biomes& biomes) {
    BiomeToTile biomeToTile;
    // Kept before the limit is applied, so TileCount can tell that there were too many.
    _tileCount = CheckUsedTile(biomes, biomeToTile);
    const int shown = std::min(_tileCount, MaxTileTypes);
    std::array<int, MaxTileTypes> tileToBiome{};
    // Turns the table around, from biome to texture into texture to biome, and brings places above
    // the limit back into range. With seven grounds the last has place 6 and becomes 0. This must
    // come before the blending, which uses the place as an index into six weights.
    for (std::size_t biome = 0; biome < biomeToTile.size(); ++biome) {
        int& tile = biomeToTile[biome];
        if (tile >= MaxTileTypes)
            tile = 0;  // one too many looks like the first
        else if (tile >= 0)
            tileToBiome[static_cast<std::size_t>(tile)] = static_cast<int>(biome);
    }
    AssignMaterial(std::span(tileToBiome).first(static_cast<std::size_t>(shown)));
    AssignTileBlendings(biomes, shown, biomeToTile);
    AssignTileWeightAndUVs();
}

// Places are given in the order in which grounds first appear: grounds 3, 3, 5 give 3 the place 0
// and 5 the place 1. Grounds that don't appear keep -1. A ground above 15 makes `at` throw.
int GroundMesh::CheckUsedTile(const Biomes& biomes, BiomeToTile& biomeToTile) {
    biomeToTile.fill(-1);
    int count = 0;
    for (const std::uint8_t masked : biomes)
        if (int& tile = biomeToTile.at(GroundOf(masked)); tile < 0)
            tile = count++;
    return count;
}

void GroundMesh::AssignMaterial(std::span<const int> tileToBiome) {
    // Turns on the one keyword that fits the number of textures and turns the others off, since
    // the material may still carry one from earlier biomes.
    for (int count = 1; count <= MaxTileTypes; ++count)
        _terrainMaterial->SetKeyword(Concat("TILE", count), count == std::ssize(tileToBiome));
    _terrainMaterial->Set("_MaskTex", TerrainA6::GetMaskTexture());
    // The shader's names count from 1, the places from 0.
    for (std::size_t tile = 0; tile < tileToBiome.size(); ++tile)
        _terrainMaterial->Set(Concat("_TileTex", tile + 1),
                              TerrainA6::GetTileTextureFromBiome(static_cast<Biome>(tileToBiome[tile])));
}

void GroundMesh::AssignTileBlendings(const Biomes& biomes, int tileCount, const BiomeToTile& biomeToTile) {
    // The sums below add to what is there, so the last chunk's weights must go first.
    _meshTileBlendings.fill({});
    for (int y = 0; y < Row; ++y)
        for (int x = 0; x < Row; ++x) {
            const int tile = biomeToTile.at(GroundOf(biomes[static_cast<std::size_t>(x + y * Row)]));
            if (tile >= tileCount)
                continue;
            // A tile gives a quarter to each corner it touches, except those outside the grid.
            // Where three tiles of one ground meet one of another, the corner ends up with 0.75
            // and 0.25.
            for (const Point2& corner : Dirs)
                if (x >= corner.x && y >= corner.y)
                    _meshTileBlendings[static_cast<std::size_t>(x - corner.x + (y - corner.y) * Row)]
                                      [static_cast<std::size_t>(tile)] += 1.0f / std::size(Dirs);
        }
}

// Corner (0, 0) of tile (0, 0) reads entry 0, which mixes the grid's cells 0 and 1 in both
// directions. The biomes must therefore begin one tile before the chunk and end one after it,
// which is also how the edges of neighbouring chunks come to match.
void GroundMesh::AssignTileWeightAndUVs() {
    std::size_t vertex = 0;
    for (int y = 0; y < Tiles; ++y)
        for (int x = 0; x < Tiles; ++x)
            for (const Point2& corner : Dirs) {
                const Weights& share =
                    _meshTileBlendings[static_cast<std::size_t>(x + corner.x + (y + corner.y) * Row)];
                // Six weights don't fit into one colour, so the last two go into the second
                // texture coordinates.
                _terrainMesh->Colors[vertex] = {share[0], share[1], share[2], share[3]};
                _terrainMesh->Uvs1[vertex] = {share[4], share[5], 0, 0};
                ++vertex;
            }
    _terrainMesh->Changed();
}
