/*
 * Keeps one clone for each body renderer and copies mesh, bones and bounds over to it. Add makes
 * the missing clones as empty renderers, and RefreshModel fills them, so nothing is drawn from a
 * clone before that. Visibility combines the wish of the caller with the state of the body noted
 * at the last refresh.
 */
#include "core/MeshCloner.h"

#include <algorithm>

#include "engine/objects/World.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/Concat.h"

using engine::SceneObject;
using engine::SkinnedMeshRenderer;

void MeshCloner::Add(SceneObject& parent, std::span<SkinnedMeshRenderer* const> renderers,
                     std::shared_ptr<engine::Material> material) {
    _sourceMaterial = std::move(material);
    for (SkinnedMeshRenderer* renderer : renderers) {
        // Sets are added as the loop runs, so a renderer listed twice still gets one clone.
        const bool isCloned = std::any_of(_renderSets.begin(), _renderSets.end(),
                                          [&](const RenderSet& set) { return set.Origin == renderer; });
        if (!isCloned)
            _renderSets.push_back({renderer, &MakeClone(parent, *renderer)});
    }
    // Earlier clones change to the new material as well.
    RefreshModel(true);
}

SkinnedMeshRenderer& MeshCloner::MakeClone(SceneObject& parent, const SkinnedMeshRenderer& origin) const {
    SceneObject& object = engine::World::Current().Create(engine::Concat(origin.Object().Name, " clone"), &parent);
    // A negative layer means that none was asked for.
    if (_renderLayerOverriden >= 0)
        object.SetLayer(_renderLayerOverriden);
    object.Place().SetPosition(origin.Place().Position());
    object.Place().SetRotation(origin.Place().Rotation());
    object.Place().SetLocalScale(origin.Place().LocalScale());
    return object.AddComponent<SkinnedMeshRenderer>();
}

void MeshCloner::RefreshModel(bool updateMaterial) {
    for (RenderSet& set : _renderSets) {
        if (!set.Origin || !set.Clone)
            continue;
        set.Clone->Shape = set.Origin->Shape;
        // Sharing the bones themselves makes the clone move along without a refresh in every
        // frame.
        set.Clone->Bones = set.Origin->Bones;
        set.Clone->RootBone = set.Origin->RootBone;
        set.Clone->Box = set.Origin->Box;
        if (updateMaterial)
            set.Clone->SetSharedMaterial(_sourceMaterial);  // for all parts of the mesh
        set.OriginActive = set.Origin->Object().IsActive();
    }
    // Applies the states just read, with the visibility that was last asked for.
    SetVisible(_visible);
}

void MeshCloner::SetVisible(bool visible) {
    _visible = visible;
    for (const RenderSet& set : _renderSets)
        if (set.Clone)
            set.Clone->Object().SetActive(set.OriginActive && visible);
}

void MeshCloner::Remove(std::span<SkinnedMeshRenderer* const> renderers) {
    // The clone has to go while its entry is still there to name it; the body itself is left
    // alone.
    std::erase_if(_renderSets, [&](const RenderSet& set) {
        if (std::find(renderers.begin(), renderers.end(), set.Origin) == renderers.end())
            return false;
        if (set.Clone)
            engine::Destroy(set.Clone->Object());
        return true;
    });
}

void MeshCloner::RemoveAll() {
    for (const RenderSet& set : _renderSets)
        if (set.Clone)
            engine::Destroy(set.Clone->Object());
    _renderSets.clear();
}
