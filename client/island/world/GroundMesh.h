#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>

#include "world/ChunkData.h"

namespace engine {
class Material;
class Mesh;
}

// The ground of a chunk: a square for each tile, and up to six textures that blend where tiles of different biomes
// meet.
class GroundMesh {
public:
    static constexpr int MaxTileTypes = 6;
    using Biomes = std::array<std::uint8_t, ChunkData::BiomesLength>;

    GroundMesh(std::shared_ptr<engine::Mesh> mesh, std::shared_ptr<engine::Material> material);

    // Shows the ground of these tiles.
    void GenerateTileMesh(const Biomes& biomes);

    int TileCount() const { return _tileCount; }  // textures that the biomes ask for, which may be more than six

private:
    using BiomeToTile = std::array<int, 16>;  // the texture's place for each biome, or -1
    using Weights = std::array<float, MaxTileTypes>;

    void InitTerrainMesh();
    static int CheckUsedTile(const Biomes& biomes, BiomeToTile& biomeToTile);
    void AssignMaterial(std::span<const int> tileToBiome);
    void AssignTileBlendings(const Biomes& biomes, int tileCount, const BiomeToTile& biomeToTile);
    void AssignTileWeightAndUVs();

    std::shared_ptr<engine::Mesh> _terrainMesh;
    std::shared_ptr<engine::Material> _terrainMaterial;
    int _tileCount = 0;
    std::array<Weights, ChunkData::BiomesLength> _meshTileBlendings;  // at the corners between tiles
};
