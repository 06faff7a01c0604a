/*
 * Gives an animal the body of a person, with a costume and something in the hand. ChangeEquipment,
 * ChangeEquipmentForMotion and ReEquipCurrentWeapon all lead to Hold, which requests the model and
 * exchanges the old object for the new one once it has arrived. _equipmentPath is what belongs to
 * him, _heldPath what was asked for last; they differ while a motion lends him something. Colour
 * and weapon tip are brought up to date with each exchange.
 */
#include "creatures/people/PersonBehavior.h"

#include <memory>
#include <vector>

#include "assets/AssetBundleManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/MeshRenderer.h"
#include "player/Outline.h"
#include "render/animation/AnimationEventController.h"
#include "render/bones/BoneMergeable.h"
#include "render/bones/JiggleBonesController.h"
#include "render/shadows/PlaneShadows.h"

using engine::SceneObject;

REFLECT_COMPONENT(PersonBehavior, AnimalBehavior, FIELDS(_isMale), CALLS())

PersonBehavior::PersonBehavior() = default;
PersonBehavior::~PersonBehavior() = default;

void PersonBehavior::OnCreate() {
    AnimalBehavior::OnCreate();
    _costume.Init(_isMale, MeshObjectTransform(), Object().Get<JiggleBonesController>(), Shadows);
    _costume.ModelChanged.Add(*this, &PersonBehavior::OnModelChanged);
    UpdateWeaponTip();
    // When the motion changes, whatever ChangeEquipmentForMotion has lent him is replaced by his
    // own things.
    if (auto* events = Object().Get<AnimationEventController>())
        events->AnimEventMotionChanged.Add(*this, &PersonBehavior::ReEquipCurrentWeapon);
    // Men and women have the same motions, and are told to play them without saying whose.
    if (Anim()) {
        // The clips are collected first, because AddClip adds to the same player whose states are
        // being walked through.
        std::vector<std::shared_ptr<const engine::Clip>> clips;
        for (const auto& state : Anim()->States())
            clips.push_back(state->Clip);
        // For a man "M_Run" can then also be played as "Run", while "F_Run" gets no second name.
        for (const auto& clip : clips)
            if (clip->Name.starts_with(_isMale ? "M_" : "F_"))
                Anim()->AddClip(clip, clip->Name.substr(2));
    }
}

void PersonBehavior::OnModelChanged() {
    if (Outline)
        Outline->RefreshModel(false);
}

// --- What he holds

// A model that is missing leaves him the one before.
void PersonBehavior::ChangeEquipment(const std::string& path) {
    _equipmentPath = path;
    Hold(path);
}

// _equipmentPath stays untouched, and that is how ReEquipCurrentWeapon finds the way back.
void PersonBehavior::ChangeEquipmentForMotion(const std::string& path) {
    Hold(path);
}

void PersonBehavior::ReEquipCurrentWeapon() {
    Hold(_equipmentPath);
}

void PersonBehavior::Hold(const std::string& path) {
    // The new path is stored and the old one compared in one step. Asking again for the same path
    // does nothing, also while its model is still on the way.
    if (std::exchange(_heldPath, path) == path)
        return;
    if (path.empty())
        return DetachEquipment();
    AssetBundleManager::RequestAsset<engine::Document>(*this, path,
                                                       [this, path](const std::shared_ptr<engine::Document>& model) {
                                                           // If "A" is asked for and then "B", a late "A" finds
                                                           // "B" in _heldPath and is dropped. The same happens
                                                           // after bare hands, where _heldPath is empty. Until
                                                           // the right model comes, the old one stays in his
                                                           // hand.
                                                           if (!model || _heldPath != path)
                                                               return;
                                                           DetachEquipment();
                                                           AttachEquipment(model->Build());
                                                       });
}

void PersonBehavior::AttachEquipment(SceneObject& equipObj) {
    // Set before the calls below, since both the colour and the weapon tip are worked out from
    // _equipmentObj. The colour is kept apart from the object, so it may be chosen before the
    // model is there.
    _equipmentObj = &equipObj;
    BoneMergeable().AttachBoneMerge(equipObj);
    ApplyEquipmentColor();
    UpdateWeaponTip();
}

void PersonBehavior::DetachEquipment() {
    if (!_equipmentObj)
        return;
    BoneMergeable().DetachBoneMerge(*_equipmentObj);
    engine::Destroy(*_equipmentObj);
    // Cleared before the tip is sought, which then falls back to the mesh object and does not
    // point into what was destroyed.
    _equipmentObj = nullptr;
    UpdateWeaponTip();
}

void PersonBehavior::ChangeEquipmentColor(const ItemColor& color) {
    _equipmentColor = color;
    ApplyEquipmentColor();
}

engine::SkinnedMeshRenderer* PersonBehavior::EquipmentRenderer() const {
    return _equipmentObj ? _equipmentObj->GetInChildren<engine::SkinnedMeshRenderer>(true) : nullptr;
}

void PersonBehavior::ApplyEquipmentColor() {
    engine::SkinnedMeshRenderer* renderer = EquipmentRenderer();
    if (renderer && _equipmentColor.HasValue())
        CharacterCostume::ApplyColorToRenderer(_equipmentColor, *renderer);
}

void PersonBehavior::SetWeaponVisible(bool visible) {
    if (!_equipmentObj)
        return;
    // Hidden equipment is still held: path, colour and object remain, and only the outline has to
    // be renewed.
    _equipmentObj->SetActive(visible);
    OnModelChanged();
}

// There are three cases: with nothing in hand it is the mesh object, with equipment the tip found
// in it, and with equipment that has no tip his own object.
void PersonBehavior::UpdateWeaponTip() {
    _weaponTipTransform = MeshObjectTransform();
    if (_equipmentObj) {
        SceneObject* tip = CharacterCostume::FindWeaponTip(*_equipmentObj);
        _weaponTipTransform = tip ? tip : &Object();
    }
}
