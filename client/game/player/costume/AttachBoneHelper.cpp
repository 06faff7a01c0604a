/*
 * Keeps one model per key hanging on a character and places it where the worn body, or else the
 * character's own skeleton, has the named bone. Entries outlive their models, so a key's
 * visibility holds for the next model as well. Added and Removed tell listeners when a model
 * appears or goes, and a change of body puts the models in place again.
 */
#include "player/costume/AttachBoneHelper.h"

#include "core/KUtility.h"
#include "engine/objects/World.h"

using engine::SceneObject;

void AttachBoneHelper::AddAttach(const std::string& key, std::string bone, SceneObject& model) {
    BoneAttach& attach = _boneInfos[key];
    // The old model goes first, even if the new one then finds no bone.
    Destroy(attach);
    attach.Bone = std::move(bone);
    SceneObject* parent = Find(attach.Bone).Parent;
    // The model was handed over, so it has to be destroyed here when there is nowhere to hang it.
    if (!parent)
        return engine::Destroy(model);
    model.SetParent(parent, false);
    attach.Model = &model;
    UpdateAttachModel(attach);
    model.SetActive(attach.Visible);
    (attach.Visible ? Added : Removed)(model);
}

void AttachBoneHelper::RemoveAttach(const std::string& key) {
    Destroy(_boneInfos[key]);
}

void AttachBoneHelper::Destroy(BoneAttach& attach) {
    if (!attach.Model)
        return;
    // Listeners are told before the destruction, while they can still read the model's renderers.
    Removed(*attach.Model);
    engine::Destroy(*attach.Model);
    attach.Model = nullptr;
}

void AttachBoneHelper::SetVisible(const std::string& key, bool visible) {
    BoneAttach& attach = _boneInfos[key];
    // The wish is stored before the test for a model, so that a later AddAttach finds it.
    if (std::exchange(attach.Visible, visible) == visible || !attach.Model)
        return;
    attach.Model->SetActive(visible);
    (visible ? Added : Removed)(*attach.Model);
}

void AttachBoneHelper::SetModelLink(SceneObject* body) {
    _modelLink = body;
    for (const auto& [key, attach] : _boneInfos)
        UpdateAttachModel(attach);
}

// The place that the worn body gives the bone, beside the character's own bones; else his own bone's.
AttachBoneHelper::BoneInfo AttachBoneHelper::Find(std::string_view bone) const {
    const SceneObject* found = _modelLink ? _modelLink->FindBelow(bone) : nullptr;
    // The worn body only lends the place. The parent is looked up by name among the character's
    // own objects, since those are what the model hangs on.
    SceneObject* parent =
        found && found->Parent() ? KUtility::FindObjectByName(_root, found->Parent()->Name, false) : nullptr;
    if (!parent) {
        found = KUtility::FindObjectByName(_root, bone, false);
        parent = found ? found->Parent() : nullptr;
    }
    if (!parent)
        return {};
    const engine::Transform& place = found->Place();
    return {parent, place.LocalPosition(), place.LocalRotation(), place.LocalScale()};
}

void AttachBoneHelper::UpdateAttachModel(const BoneAttach& attach) const {
    const BoneInfo bone = Find(attach.Bone);
    if (!attach.Model || !bone.Parent)
        return;
    engine::Transform& place = attach.Model->Place();
    place.SetLocalPosition(bone.Position);
    place.SetLocalRotation(bone.Rotation);
    place.SetLocalScale(bone.Scale);
}
