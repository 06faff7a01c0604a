#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"

namespace engine {

class Clip;
class Material;
class Mesh;
class SceneObject;

// A model file: a tree of places, with meshes, bones and clips. Its nodes become objects of the scene under their own
// names. Files are glTF, which is right-handed; here everything lies in the game's left-handed space.
//
// A document's node takes one in by "model": "models/raptor", or with choices:
//   "model": { "file": "models/raptor", "plays": "stand", "castsShadow": true }
class Model : public std::enable_shared_from_this<Model> {
public:
    struct Node {
        std::string Name;
        int Parent = -1;  // comes before its children
        Vec3 Position{0};
        Quat Rotation{1, 0, 0, 0};
        Vec3 Scale{1};
        std::shared_ptr<engine::Mesh> Mesh;
        std::vector<std::shared_ptr<Material>> Materials;
        std::vector<int> Bones;  // nodes, for a mesh that follows them
    };
    std::string Name;
    std::vector<Node> Nodes;
    std::vector<std::shared_ptr<const Clip>> Clips;

    const Node* NodeNamed(std::string_view name) const;

    // Makes the objects below `parent`. It gets a ClipPlayer with the model's clips when there are any.
    void AddTo(SceneObject& parent) const;

    // The model at a path without ending, such as "models/raptor"; one that is missing is logged and shows as a pink
    // block.
    static std::shared_ptr<Model> Find(const std::string& path);
};

// Reads the bytes of a .glb or .gltf file; throws std::runtime_error when they are damaged. A material's name is that
// of a material file or of a shader.
std::shared_ptr<Model> ReadModel(std::string name, std::string_view bytes);
}
