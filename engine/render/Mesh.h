#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include <glm/mat4x4.hpp>

#include "engine/math/Bounds.h"
#include "engine/math/Vectors.h"
#include "engine/render/DeviceObject.h"

namespace engine {

// The bones that a vertex follows, by their places in the renderer's list of bones, and how strongly.
struct BoneWeights {
    std::uint8_t Bones[4] = {0, 0, 0, 0};
    float Weights[4] = {1, 0, 0, 0};
};

// Triangles. Code may fill and change the lists at any time and then calls Changed; the device takes them over before
// it draws. Lists other than Positions are either empty or as long as Positions. Front faces run clockwise.
class Mesh {
public:
    std::string Name;

    // In documents: "mesh:models/hut/Roof" is the mesh of the node "Roof" in the model "models/hut".
    static constexpr std::string_view AssetKind = "mesh";
    static std::shared_ptr<Mesh> Find(const std::string& path);

    std::vector<Vec3> Positions;
    std::vector<Vec3> Normals;
    std::vector<Color> Colors;  // white where there are none
    std::vector<Vec2> Uvs;
    std::vector<Vec4> Uvs1;  // three more channels of texture coordinates, for whatever a shader wants to know
    std::vector<Vec4> Uvs2;
    std::vector<Vec4> Uvs3;
    std::vector<BoneWeights> Weights;
    std::vector<glm::mat4> BindPoses;  // for each bone: from the mesh to the bone as it was modelled

    // Three vertices a triangle. Each part is drawn with a material of its own.
    std::vector<std::vector<std::uint32_t>> Parts = std::vector<std::vector<std::uint32_t>>(1);

    void Clear();
    void Changed() { ++_changes; }
    std::uint32_t Changes() const { return _changes; }

    // Fills part 0 with the triangles of quads of four vertices each: lower left, upper left, upper right, lower right.
    void SetQuads(std::size_t count);

    // Measured by UpdateBounds, or set by hand.
    Bounds Box;
    void UpdateBounds();

    mutable DeviceSlot OnDevice;

private:
    std::uint32_t _changes = 1;
};
}
