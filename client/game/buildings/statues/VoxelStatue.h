#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/math/Vectors.h"

namespace Logic::Statue {

struct Size3 {
    int X = 0, Y = 0, Z = 0;
};

// A statue of small cubes. Each cell is empty (0) or has a colour of the palette, counted from 1.
struct VoxelStatue {
    std::vector<std::uint8_t> Bytes;  // along x, then up along y, then along z
    Size3 Size;
    std::vector<engine::Color> Colors;

    VoxelStatue(Size3 size, std::vector<engine::Color> colors)
        : Bytes(static_cast<std::size_t>(size.X * size.Y * size.Z)), Size(size), Colors(std::move(colors)) {}

    // Cells outside are empty, and can't be set.
    std::uint8_t GetVoxel(int x, int y, int z) const { return IsInside(x, y, z) ? Bytes[IndexOf(x, y, z)] : 0; }
    void SetVoxel(int x, int y, int z, std::uint8_t value) {
        if (IsInside(x, y, z))
            Bytes[IndexOf(x, y, z)] = value;
    }
    engine::Color GetColor(std::uint8_t value) const {
        return value > 0 && value <= Colors.size() ? Colors[value - 1u] : engine::Color{0, 0, 0, 0};
    }

private:
    bool IsInside(int x, int y, int z) const {
        return x >= 0 && y >= 0 && z >= 0 && x < Size.X && y < Size.Y && z < Size.Z;
    }
    std::size_t IndexOf(int x, int y, int z) const { return static_cast<std::size_t>(x + Size.X * (y + Size.Y * z)); }
};
}
