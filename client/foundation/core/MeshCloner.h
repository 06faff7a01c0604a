#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/objects/Ref.h"

namespace engine {
class Material;
class SceneObject;
class SkinnedMeshRenderer;
}

// Draws bodies a second time, with one material of its own: outlines, flat shadows, blinking. The clones follow the
// bones of the bodies.
class MeshCloner {
public:
    MeshCloner() = default;
    ~MeshCloner() { RemoveAll(); }
    MeshCloner(const MeshCloner&) = delete;
    MeshCloner& operator=(const MeshCloner&) = delete;

    void OverrideRenderLayer(int layer) { _renderLayerOverriden = layer; }  // of clones made from now on

    // Clones those that have none yet, below `parent`.
    void Add(engine::SceneObject& parent, std::span<engine::SkinnedMeshRenderer* const> renderers,
             std::shared_ptr<engine::Material> material);
    void Remove(std::span<engine::SkinnedMeshRenderer* const> renderers);
    void RemoveAll();

    // Call it when bodies change their meshes or are switched on or off.
    void RefreshModel(bool updateMaterial);

    // Clones of bodies that were inactive at the last refresh stay hidden.
    void SetVisible(bool visible);

private:
    struct RenderSet {
        engine::Ref<engine::SkinnedMeshRenderer> Origin;
        engine::Ref<engine::SkinnedMeshRenderer> Clone;
        bool OriginActive = false;
    };
    engine::SkinnedMeshRenderer& MakeClone(engine::SceneObject& parent,
                                           const engine::SkinnedMeshRenderer& origin) const;

    std::vector<RenderSet> _renderSets;
    std::shared_ptr<engine::Material> _sourceMaterial;
    int _renderLayerOverriden = -1;
    bool _visible = true;
};
