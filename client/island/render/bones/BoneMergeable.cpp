/*
 * Makes the bones of a worn model copy the world position and rotation of the wearer's bones with
 * the same names. Attaching hangs the model below a common equipment object, pairs the bones into
 * a set and announces the model's meshes; from then on the update copies pair by pair. The set is
 * what marks a model as attached, so a model without a matching bone is parented but neither
 * announced nor updated.
 */
#include "render/bones/BoneMergeable.h"

#include <algorithm>

#include "engine/log/Log.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/World.h"
#include "engine/render/MeshRenderer.h"

using engine::SceneObject;

namespace {
// Parents come before their children here, and the pairs keep that order. It matters: moving a
// parent carries its children along, so a child has to be placed after it.
void Collect(SceneObject& object, std::vector<SceneObject*>& all) {
    all.push_back(&object);
    for (SceneObject* child : object.Children())
        Collect(*child, all);
}

void PutBeside(SceneObject& object, SceneObject& parent) {
    object.SetParent(&parent, false);
    object.Place().SetLocalPosition({0, 0, 0});
    object.Place().SetLocalRotation({1, 0, 0, 0});
    object.Place().SetLocalScale({1, 1, 1});
}

void Follow(const SceneObject& source, SceneObject& follower) {
    follower.Place().SetPosition(source.Place().Position());
    follower.Place().SetRotation(source.Place().Rotation());
}
}

void BoneMergeable::AttachBoneMerge(SceneObject& obj) {
    // A model that already has a set is left alone, so a second call neither pairs its bones nor
    // signals again.
    if (std::ranges::any_of(_boneMergeSets, [&](const BoneMergeSet& set) { return set.GameObj == &obj; }))
        return;
    if (!_meshObjectTransform) {
        engine::Log::Error("MeshObjectTransform is null");
        return;
    }
    constexpr const char* Shelf = "Equipment";
    const auto& children = _meshObjectTransform->Children();
    const auto found = std::ranges::find(children, Shelf, &SceneObject::Name);
    SceneObject& equipment =
        found != children.end() ? **found : _meshObjectTransform->Owner().Create(Shelf, _meshObjectTransform);
    PutBeside(equipment, *_meshObjectTransform);
    PutBeside(obj, equipment);
    if (_rootBone && BoneMerge(*_rootBone, obj))
        BoneAttached(obj.GetAllInChildren<engine::SkinnedMeshRenderer>());
}

void BoneMergeable::AttachBoneMergeTwoObjects(SceneObject& obj, SceneObject& secondaryParent,
                                              const std::vector<std::string>& secondaryAttachmentNames) {
    AttachBoneMerge(obj);
    // Without a set from the first merge, the secondary parent is not tried either.
    const auto set = std::ranges::find(_boneMergeSets, &obj, [](const auto& each) { return each.GameObj.Get(); });
    if (set == _boneMergeSets.end())
        return;
    // These pairs must go, or the bones would be written twice per frame. It has to happen before
    // BoneMerge, whose push_back can invalidate `set`.
    std::erase_if(set->Pairs, [&](const Pair& pair) {
        return std::ranges::find(secondaryAttachmentNames, pair.Source->Name) != secondaryAttachmentNames.end();
    });
    // This adds a second set for the same model, without another BoneAttached signal;
    // DetachBoneMerge removes both.
    BoneMerge(secondaryParent, obj, &secondaryAttachmentNames);
}

// Of several sources with one name, the first counts.
bool BoneMergeable::BoneMerge(SceneObject& source, SceneObject& obj, const std::vector<std::string>* attachmentNames) {
    std::vector<SceneObject*> sources, followers;
    Collect(source, sources);
    Collect(obj, followers);
    BoneMergeSet set{&obj, {}};
    for (SceneObject* follower : followers) {
        if (attachmentNames && std::ranges::find(*attachmentNames, follower->Name) == attachmentNames->end())
            continue;
        const auto same = std::ranges::find(sources, follower->Name, &SceneObject::Name);
        if (same == sources.end())
            continue;
        set.Pairs.push_back({*same, follower});
        Follow(**same, *follower);
    }
    if (set.Pairs.empty())
        return false;
    _boneMergeSets.push_back(std::move(set));
    return true;
}

void BoneMergeable::DetachBoneMerge(SceneObject& obj) {
    // Hidden meshes, too: nobody may go on using them.
    BoneDetached(obj.GetAllInChildren<engine::SkinnedMeshRenderer>(true));
    std::erase_if(_boneMergeSets, [&](const BoneMergeSet& set) { return !set.GameObj || set.GameObj == &obj; });
}

void BoneMergeable::UpdateBoneMergeSet() {
    for (const BoneMergeSet& set : _boneMergeSets)
        if (set.GameObj && set.GameObj->OwnActive())
            for (const Pair& pair : set.Pairs)
                if (pair.Source && pair.Follower)
                    Follow(*pair.Source, *pair.Follower);
}
