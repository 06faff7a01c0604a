#pragma once

#include <glm/mat4x4.hpp>

#include "engine/render/Renderer.h"

namespace engine {

class Mesh;

// Shows a mesh at its object's place.
class MeshRenderer : public Renderer {
public:
    std::shared_ptr<Mesh> Shape;  // may be shared with others

    Bounds LocalBounds() const override;

    REFLECTED_COMPONENT(MeshRenderer)

protected:
    void AddParts(const Camera& camera, DrawList& list) override;
};

// Shows a mesh that follows bones, which are ordinary objects of the scene. Several may share their bones.
class SkinnedMeshRenderer : public Renderer {
public:
    std::shared_ptr<Mesh> Shape;
    std::vector<Ref<SceneObject>> Bones;  // in the order that the mesh's weights mean
    Ref<SceneObject> RootBone;            // the box lies in its space; the renderer's own object when there is none
    Bounds Box;                           // large enough for every pose

    Bounds LocalBounds() const override { return Box; }
    Bounds WorldBounds() const override;

    // Follows the bones of the same names below `root` from now on, such as those of the body that wears it.
    void BindTo(const SceneObject& root);

    REFLECTED_COMPONENT(SkinnedMeshRenderer)

protected:
    void AddParts(const Camera& camera, DrawList& list) override;

private:
    std::vector<glm::mat4> _pose;  // from the mesh to the world, for each bone
};
}
