/*
 * Builds a coloured mesh from the filled cells of a statue, one quad for each exposed face in the
 * three directions listed in Sides. Each corner gets its own colour, from the palette, the side's
 * brightness and the cells around it. Positions, colours and texture coordinates must grow
 * together, four to a face, because the quads are set from the face count at the end.
 */
#include "buildings/statues/VoxelMeshBuilder.h"

#include <algorithm>

#include "buildings/statues/VoxelStatue.h"
#include "engine/render/Mesh.h"

namespace Render {
namespace {
using engine::Vec3;
using Logic::Statue::VoxelStatue;

struct Side {
    int X, Y, Z;  // the way out
    float Brightness;
    Vec3 Corners[4];
};
const Side Sides[] = {
    {0, 1, 0, 1.0f, {{0, 1, 0}, {0, 1, 1}, {1, 1, 1}, {1, 1, 0}}},
    {-1, 0, 0, 0.9f, {{0, 0, 0}, {0, 0, 1}, {0, 1, 1}, {0, 1, 0}}},
    {0, 0, -1, 0.8f, {{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}}},
};

// Darker with each further cube that stands around it.
engine::Color ColorAt(const VoxelStatue& statue, const Vec3& corner, engine::Color color, float brightness) {
    const int x = static_cast<int>(corner.x), y = static_cast<int>(corner.y), z = static_cast<int>(corner.z);
    const int around = (statue.GetVoxel(x - 1, y, z) != 0) + (statue.GetVoxel(x, y, z - 1) != 0) +
                       (statue.GetVoxel(x - 1, y - 1, z - 1) != 0);
    // The first filled cell costs nothing: one gives a factor of 1, two give 0.75 and three 0.5. A
    // left side of 0.9 can thus fall to 0.45.
    const float light = brightness * (1 - 0.25f * static_cast<float>(std::max(0, around - 1)));
    return {color.R * light, color.G * light, color.B * light, 1};
}
}

void VoxelMeshBuilder::Make(engine::Mesh& mesh, const VoxelStatue& statue) {
    mesh.Clear();
    std::size_t faces = 0;
    for (const Side& side : Sides)
        for (int z = 0; z < statue.Size.Z; ++z)
            for (int y = 0; y < statue.Size.Y; ++y)
                for (int x = 0; x < statue.Size.X; ++x) {
                    const std::uint8_t value = statue.GetVoxel(x, y, z);
                    // Faces between two cubes are left out. Cells outside count as empty, so the
                    // faces at the statue's border are kept.
                    if (value == 0 || statue.GetVoxel(x + side.X, y + side.Y, z + side.Z) != 0)
                        continue;
                    for (const Vec3& corner : side.Corners) {
                        const Vec3 place = Vec3(x, y, z) + corner;
                        mesh.Positions.push_back(place);
                        mesh.Colors.push_back(ColorAt(statue, place, statue.GetColor(value), side.Brightness));
                    }
                    for (const engine::Vec2 uv : {engine::Vec2(0, 0), {0, 1}, {1, 1}, {1, 0}})
                        mesh.Uvs.push_back(uv);
                    ++faces;
                }
    mesh.SetQuads(faces);
    mesh.UpdateBounds();
    mesh.Changed();
}
}
