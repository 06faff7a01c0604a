#pragma once

#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Ref.h"

namespace engine {
class SceneObject;
class SkinnedMeshRenderer;
}

// Lets models with bones of their own follow those of the character that wears them: clothes, a saddle, a helmet. Bones
// of the same name belong together.
class BoneMergeable {
public:
    using Renderers = std::vector<engine::SkinnedMeshRenderer*>;

    engine::Signal<const Renderers&> BoneAttached;  // with the meshes of the model
    engine::Signal<const Renderers&> BoneDetached;

    // The model's place is below `meshObject`; `rootBone` is where the character's bones begin.
    BoneMergeable(engine::SceneObject* meshObject, engine::SceneObject* rootBone)
        : _meshObjectTransform(meshObject), _rootBone(rootBone) {}

    void AttachBoneMerge(engine::SceneObject& obj);

    // The same, but the bones with those names follow the ones below `secondaryParent`.
    void AttachBoneMergeTwoObjects(engine::SceneObject& obj, engine::SceneObject& secondaryParent,
                                   const std::vector<std::string>& secondaryAttachmentNames);

    void DetachBoneMerge(engine::SceneObject& obj);  // it stays where it is

    // Once per frame, when the character's own bones have their places.
    void UpdateBoneMergeSet();

private:
    struct Pair {
        engine::Ref<engine::SceneObject> Source;
        engine::Ref<engine::SceneObject> Follower;
    };
    struct BoneMergeSet {
        engine::Ref<engine::SceneObject> GameObj;
        std::vector<Pair> Pairs;
    };
    bool BoneMerge(engine::SceneObject& source, engine::SceneObject& obj,
                   const std::vector<std::string>* attachmentNames = nullptr);

    engine::Ref<engine::SceneObject> _meshObjectTransform;
    engine::Ref<engine::SceneObject> _rootBone;
    std::vector<BoneMergeSet> _boneMergeSets;
};
