#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {
class Material;
class Mesh;
class MeshRenderer;
}

// The surface of one kind of water over one terrain chunk: four by four tiles, of which only the wet ones show.
class WaterChunk : public engine::Component {
public:
    static constexpr int Tiles = 16;

    // Each tile is a grid of `squares` by `squares`.
    void Init(std::shared_ptr<engine::Material> material, int squares);
    void SetMaterial(const std::shared_ptr<engine::Material>& material);

    // `colors` has one for each vertex of each tile; the water's shader knows what they mean.
    void Show(const engine::Vec3& position, const std::array<bool, Tiles>& tileExist,
              std::span<const std::vector<engine::Color>, Tiles> colors);

private:
    std::array<engine::MeshRenderer*, Tiles> _waterTiles{};  // of own children
};

// A tile of water that a scene lays out itself. It is deep everywhere; its renderer has the material.
class WaterTile : public engine::Component {
public:
    void OnCreate() override;

    REFLECTED_COMPONENT(WaterTile)

private:
    int TileIndex = 0;  // its place in a chunk, row by row
};

// A flat grid, 1 by 1 large. Its texture coordinates say where it lies among the tiles of its chunk.
std::shared_ptr<engine::Mesh> CreateWaterMesh(int column, int row, int squares);
