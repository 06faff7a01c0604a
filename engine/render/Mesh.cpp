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
    Box = Positions.empty() ? Bounds{} : Bounds{Positions[0], Positions[0]};
    for (const Vec3& position : Positions)
        Box.Include(position);
}

void Mesh::UpdateNormals() {
    Normals.assign(Positions.size(), Vec3(0));
    for (const auto& triangles : Parts)
        for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
            const Vec3& a = Positions[triangles[i]];
            const Vec3 face = glm::cross(Positions[triangles[i + 1]] - a, Positions[triangles[i + 2]] - a);
            for (std::size_t corner = 0; corner < 3; ++corner)
                Normals[triangles[i + corner]] += face;  // big triangles count more
        }
    for (Vec3& normal : Normals)
        normal = glm::dot(normal, normal) > 0 ? glm::normalize(normal) : Vec3(0, 1, 0);
    Changed();
}
}
