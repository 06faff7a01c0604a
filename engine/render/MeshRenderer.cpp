/*
 * Hands meshes to a draw list, placed either by one object or by many bones. The skinned renderer
 * first works out a matrix for each bone from where the bones are now, and BindTo can swap those
 * bones for others beforehand. Without a Shape neither adds anything.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Mesh.h"
#include "engine/types/AssetType.h"

namespace engine {

REFLECT_COMPONENT(MeshRenderer, Renderer, FIELDS((Shape, "Mesh")), CALLS())
REFLECT_COMPONENT(SkinnedMeshRenderer, Renderer, FIELDS((Shape, "Mesh"), Bones, RootBone, Box), CALLS())

Bounds MeshRenderer::LocalBounds() const {
    return Shape ? Shape->Box : Bounds{};
}

void MeshRenderer::AddParts(const Camera&, DrawList& list) {
    if (Shape)
        AddMesh(*Shape, {.World = Place().World()}, WorldBounds().Centre(), list);
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
    return Transformed(Box, (RootBone ? RootBone->Place() : Place()).World());
}

void SkinnedMeshRenderer::BindTo(const SceneObject& root) {
    // Matching goes by name alone; a bone without a counterpart below `root` keeps the object it
    // had.
    for (Ref<SceneObject>& bone : Bones)
        if (bone)
            if (SceneObject* same = root.FindBelow(bone->Name))
                bone = same;
    if (RootBone)
        if (SceneObject* same = root.FindBelow(RootBone->Name))
            RootBone = same;
}

void SkinnedMeshRenderer::AddParts(const Camera&, DrawList& list) {
    if (!Shape)
        return;
    // A bone that is gone leaves what hung on it where the renderer is.
    const std::size_t count = std::min(Bones.size(), Shape->BindPoses.size());
    _pose.resize(count);
    // Read the product from the right: the bind pose takes a mesh point into the bone's space,
    // then the bone's matrix puts it into the world.
    for (std::size_t i = 0; i < count; ++i)
        _pose[i] = (Bones[i] ? Bones[i]->Place() : Place()).World() * Shape->BindPoses[i];
    AddMesh(*Shape, {.World = Place().World(), .Bones = _pose}, WorldBounds().Centre(), list);
}
}
