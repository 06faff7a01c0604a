/*
 * Empties meshes, builds the triangles of quads and measures bounds; Clear and SetQuads also
 * report the change through Changed.
 */
#include "engine/render/Mesh.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace engine {

void Mesh::Clear() {
    Positions.clear();
    Normals.clear();
    Colors.clear();
    Uvs.clear();
    Uvs1.clear();
    Uvs2.clear();
    Uvs3.clear();
    Weights.clear();
    BindPoses.clear();
    Parts.assign(1, {});
    Changed();
}

void Mesh::SetQuads(std::size_t count) {
    if (Parts.empty())
        Parts.emplace_back();
    std::vector<std::uint32_t>& triangles = Parts[0];
    // Growing from 2 quads to 5 writes only quads 2 to 4, so part 0 must hold nothing but quads
    // from here. Quad 1 is 4, 5, 6 and 4, 6, 7.
    const std::size_t known = triangles.size() / 6;  // quads always have the same triangles
    triangles.resize(count * 6);
    for (std::size_t quad = known; quad < count; ++quad) {
        const auto first = static_cast<std::uint32_t>(quad * 4);
        const std::uint32_t corners[] = {first, first + 1, first + 2, first, first + 2, first + 3};
        std::copy(std::begin(corners), std::end(corners), triangles.begin() + static_cast<std::ptrdiff_t>(quad * 6));
    }
    Changed();
}

void Mesh::UpdateBounds() {
    // Starts at a real vertex, so the box doesn't take in the origin needlessly.
    Box = Positions.empty() ? Bounds{} : Bounds{Positions[0], Positions[0]};
    for (const Vec3& position : Positions)
        Box.Include(position);
}
}
