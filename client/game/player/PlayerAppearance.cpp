// How the avatar of a player looks, and what it holds.
#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "core/ColorExtensions.h"
#include "core/Enums.h"
#include "core/KUtility.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/Concat.h"
#include "player/Outline.h"
#include "player/PlayerBehavior.h"
#include "player/fights/ProjectileController.h"
#include "render/bones/BoneMergeable.h"
#include "render/particles/ParticleManager.h"
#include "render/shadows/PlaneShadows.h"

using engine::SceneObject;
using engine::Vec3;

// What is taken off is remembered for Cmd_PutOnCurrentCostume, so the two belong in pairs. A
// second call in between would read the colour and the head after they were changed here.
void PlayerBehavior::Cmd_PutOnInnerCostume() {
    constexpr engine::Color Linen = engine::Color::FromBytes(208, 208, 208);
    _prevBodyColor = _costume.ColorOf(CostumeType::Body);
    _costume.ChangeCostume(CostumeType::Body, Display.DefaultBody);
    _costume.ChangeCostumeColor(CostumeType::Body, {Linen, Linen, Linen});
    _prevHeadVisible = _costume.GetCostumeVisible(CostumeType::Head);
    _costume.SetCostumeVisible(CostumeType::Head, false);
    _costume.SetAccessoryVisible(false);
}

void PlayerBehavior::Cmd_PutOnCurrentCostume() {
    _costume.ChangeCostume(CostumeType::Body, CurrentBodyCostume());
    _costume.ChangeCostumeColor(CostumeType::Body, _prevBodyColor);
    _costume.SetAccessoryVisible(true);
    if (_prevHeadVisible)
        _costume.SetCostumeVisible(CostumeType::Head, true);
}

void PlayerBehavior::OnCostumeModelChanged() {
    // The outline shows clones of the body's meshes, which do not follow a new model by
    // themselves.
    if (Outline)
        Outline->RefreshModel(false);
}

// Returns the size after clamping, which may differ from the one asked for. The bones get it
// later, in UpdateBodyScale.
float PlayerBehavior::ChangeBodySize(float bodySize) {
    return _bodySize = std::clamp(bodySize, MinBodySizeRatio, MaxBodySizeRatio);
}

// The smaller the body, the larger its head.
void PlayerBehavior::UpdateBodyScale() {
    Place().SetLocalScale(Vec3(_bodySize));
    // The head scale runs from 1.1 at the smallest body over 1 at size 1 to 0.9 at the largest.
    // Were the minimum 0.8, a body of 0.9 would give 1.05. It comes on top of the body's own
    // scale, since the bone lies below it.
    const float head = _bodySize <= 1 ? 1 + (1 - _bodySize) / (1 - MinBodySizeRatio) * 0.1f
                                      : 1 - (_bodySize - 1) / (MaxBodySizeRatio - 1) * 0.1f;
    if (SceneObject* bone = _rootBone ? _rootBone->FindBelow(_headBone) : nullptr)
        bone->Place().SetLocalScale(Vec3(head));
}

void PlayerBehavior::SetVisible(bool visible) {
    if (std::exchange(_visible, visible) == visible)
        return;
    _costume.SetVisible(visible);
    ApplyEquipmentVisible();
    if (Outline) {
        Outline->SetVisible(visible, VisibleObject::Render);
        // Without this the line would go on fading around a body that is already gone.
        Outline->SkipFade();
    }
    if (Shadows)
        Shadows->SetVisible(visible, VisibleObject::Render);
    VisibleChanged(visible);
}

void PlayerBehavior::SetOutlineEnabled(bool isEnabled) {
    if (Outline)
        Outline->SetVisible(isEnabled, VisibleObject::Enabled);
}

void PlayerBehavior::SetIsOccluded(bool isOccluded) {
    Select(isOccluded, engine::Color{}, 1);
}

void PlayerBehavior::SetPlaneShadowEnabled(bool isEnabled) {
    if (Shadows)
        Shadows->SetVisible(isEnabled, VisibleObject::Enabled);
}

// --- What it holds

void PlayerBehavior::ChangeEquipment(std::string_view path) {
    _playerEquipment.ChangePath(std::string(path));
    RefreshEquipmentModel();
}

void PlayerBehavior::ChangeEquipmentColor(const ItemColor& color) {
    _playerEquipment.ChangeColor(color);
    RefreshEquipmentModel();
}

void PlayerBehavior::ReEquipCurrentWeapon() {
    _playerEquipment.ResetMotionEquipment();
    RefreshEquipmentModel();
}

void PlayerBehavior::ChangeEquipmentForMotion(const std::string& path) {
    _playerEquipment.SetMotionEquipImmediately(path, {});
    RefreshEquipmentModel();
}

// Unlike its neighbours it leaves the model alone; the handler that OnCreate hangs on the motions'
// Changed signal refreshes it.
void PlayerBehavior::ReserveMotionEquipment(const std::string& equipment, const ItemColor& color) {
    _playerEquipment.ReserveMotionEquipment(equipment, color);
}

// Compares the wanted path with the one attached and the one being loaded, so it may be called as
// often as one likes. If a sword is held, a bow is loading and the sword is wanted again, the bow
// is forgotten and the sword stays.
void PlayerBehavior::RefreshEquipmentModel() {
    const std::string& path = _playerEquipment.GetCurrentPath();
    if (path.empty() || path == _equipmentPath) {
        _loadingEquipmentPath.clear();  // what was on its way is not wanted any more
        if (path.empty())
            DetachEquipmentModel();
        else
            ApplyEquipmentColor(false);
        return;
    }
    if (path == _loadingEquipmentPath)
        return;
    _loadingEquipmentPath = path;
    AssetBundleManager::RequestAsset<engine::Document>(*this, path, [this, path](const auto& model) {
        // An answer for a path that is no longer awaited is dropped; otherwise a slow load could
        // replace a newer choice.
        if (_loadingEquipmentPath != path)
            return;
        _loadingEquipmentPath.clear();
        // The old model stays in the hand until the answer is there. If the load failed, nothing
        // is held and the path is empty, so the next refresh asks again.
        DetachEquipmentModel();
        if (model)
            AttachEquipmentModel(model->Build(), path);
    });
}

void PlayerBehavior::AttachEquipmentModel(SceneObject& model, const std::string& path) {
    model.SetLayerOfAll(Object().Layer());
    // The fields come first, because the calls below read the model from them and not from the
    // argument.
    _equipmentObj = &model;
    _equipmentAnim = model.GetInChildren<engine::ClipPlayer>(true);
    _equipmentPath = path;
    BoneMergeable().AttachBoneMerge(model);
    UpdateWeaponTip();
    ApplyEquipmentVisible();
    // Forced, because the new model is unpainted even if the colour equals that of the model
    // before.
    ApplyEquipmentColor(true);
    RefreshEquipmentAnim();
}

void PlayerBehavior::DetachEquipmentModel() {
    if (_equipmentObj) {
        // Taken off the skeleton before it is destroyed, so that the merge does not keep bones of
        // an object that is gone.
        BoneMergeable().DetachBoneMerge(*_equipmentObj);
        engine::Destroy(*_equipmentObj);
    }
    _equipmentObj = nullptr;
    _equipmentAnim = nullptr;
    _equipmentPath.clear();
    // With no model left, the tip falls back to the mesh object.
    UpdateWeaponTip();
}

void PlayerBehavior::SetEquipmentVisible(bool visible) {
    if (std::exchange(_equipmentVisible, visible) != visible)
        ApplyEquipmentVisible();
}

void PlayerBehavior::ApplyEquipmentVisible() {
    if (!_equipmentObj)
        return;
    // Two separate wishes meet here: the weapon shows only if neither the weapon nor the whole
    // player is hidden. That is why SetVisible calls this too.
    _equipmentObj->SetActive(_equipmentVisible && _visible);
    if (Outline)
        Outline->RefreshModel(false);
}

void PlayerBehavior::ApplyEquipmentColor(bool force) {
    const ItemColor& color = _playerEquipment.GetCurrentColor();
    auto* renderer = _equipmentObj ? _equipmentObj->GetInChildren<engine::SkinnedMeshRenderer>(true) : nullptr;
    if (!renderer || (!force && color == _equipmentColor))
        return;
    // A colour without a value is remembered but not painted, so the renderer is left as it is.
    _equipmentColor = color;
    if (color.HasValue())
        CharacterCostume::ApplyColorToRenderer(color, *renderer);
}

void PlayerBehavior::UpdateWeaponTip() {
    SceneObject* tip = _equipmentObj ? CharacterCostume::FindWeaponTip(*_equipmentObj) : nullptr;
    _weaponTip = tip ? tip : _meshObject.Get();
}

void PlayerBehavior::RefreshEquipmentAnim() {
    const ClipInfo* motion = CurrentPlayerClipInfo();
    // The weapon plays along with the body's motion; a motion that names no clip for it leaves its
    // animation untouched.
    if (_equipmentAnim && motion && !motion->EquipAnimation.empty())
        _equipmentAnim->Play(engine::Concat(MotionPrefix(), motion->EquipAnimation));
}

void PlayerBehavior::ChangeWeaponType(WeaponFramework framework) {
    // While a motion brings its own equipment, the new type is stored but not announced, so that
    // motion is not disturbed.
    if (std::exchange(_currentWeaponFramework, framework) != framework && !_playerEquipment.IsMotionEquipped())
        MotionConditionChanged();
}

void PlayerBehavior::SetWeaponData(const Messages::WeaponDisplayInfo& info) {
    ProjectileController().SetWeaponData(info);
    // A message without a framework, or with an empty one, leaves the weapon type as it was.
    if (info.WeaponFramework && !info.WeaponFramework->empty())
        ChangeWeaponType(Utils::Extensions::ToEnum(*info.WeaponFramework, WeaponFramework::ONEHAND));
}

// --- Effects

void PlayerBehavior::SetParticleEffects(const std::vector<Pair<std::string, std::string>>& effects) {
    // First what is no longer wanted is stopped, then what is new is started; what is in both runs
    // on without a break. With a and b running and b and c wanted, a stops and c starts.
    std::erase_if(_effectDict, [&](const auto& running) {
        const bool isWanted = std::ranges::any_of(effects, [&](const auto& effect) {
            return effect.Item1 == running.first.first && effect.Item2 == running.first.second;
        });
        if (!isWanted)
            ParticleManager::Stop(running.second, true);
        return !isWanted;
    });
    for (const auto& [path, bone] : effects)
        if (!_effectDict.contains({path, bone}))
            if (const int id = EmitParticle(path, bone, true); id != ParticleManager::Invalid)
                _effectDict[{path, bone}] = id;
}

int PlayerBehavior::EmitParticle(std::string_view effect, std::string_view bone, bool follow) {
    SceneObject* parent = bone.empty() ? nullptr : KUtility::FindObjectByName(&Object(), bone, false);
    // No bone named, or none found: the effect goes to the player's own object.
    parent = parent ? parent : &Object();
    if (follow)
        return ParticleManager::Emit(effect, {.FollowingParent = parent, .UseLocalPosition = true});
    // Here the place is read once, and the effect stays there when the player walks on.
    return ParticleManager::Emit(effect, {.Position = parent->Place().Position()});
}
