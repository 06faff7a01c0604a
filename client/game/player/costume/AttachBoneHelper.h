#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"

// Hangs models on the bones of a character, each under a key: a flag on the back. The body that he wears may have the
// bone at another place than he himself.
class AttachBoneHelper {
public:
    engine::Signal<engine::SceneObject&> Added;    // it is shown now
    engine::Signal<engine::SceneObject&> Removed;  // hidden, or about to be destroyed

    explicit AttachBoneHelper(engine::SceneObject* root) : _root(root) {}

    void AddAttach(const std::string& key, std::string bone, engine::SceneObject& model);  // takes it over
    void RemoveAttach(const std::string& key);
    void SetVisible(const std::string& key, bool visible);  // also for a model that is still to come
    void SetModelLink(engine::SceneObject* body);

private:
    struct BoneInfo {
        engine::Ref<engine::SceneObject> Parent;
        engine::Vec3 Position{0};
        engine::Quat Rotation{1, 0, 0, 0};
        engine::Vec3 Scale{1};
    };
    struct BoneAttach {
        std::string Bone;
        engine::Ref<engine::SceneObject> Model;
        bool Visible = true;
    };

    BoneInfo Find(std::string_view bone) const;
    void Destroy(BoneAttach& attach);
    void UpdateAttachModel(const BoneAttach& attach) const;

    engine::Ref<engine::SceneObject> _root;
    engine::Ref<engine::SceneObject> _modelLink;
    std::map<std::string, BoneAttach> _boneInfos;
};
