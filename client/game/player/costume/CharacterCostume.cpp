/*
 * Dresses a character by loading part templates and putting their meshes on renderers that he
 * already has. ChangeCostume numbers each request, and OnPartLoaded takes the newest answer, lets
 * Wear match the bones by name and puts the stored colours back on. Hats, hoods and hair depend on
 * one another: a new hat, or a change in whether it shows, picks another cut of hair and so leads
 * back into ChangeCostume. Init has to run first, because loaded models are dropped without a root
 * and its bones.
 */
#include "player/costume/CharacterCostume.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

#include "assets/AssetBundleManager.h"
#include "core/KUtility.h"
#include "core/StringExtensions.h"
#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/Concat.h"
#include "player/costume/AttachBoneHelper.h"
#include "render/bones/JiggleBonesController.h"
#include "render/shadows/PlaneShadows.h"

using engine::SceneObject;
using engine::SkinnedMeshRenderer;
using Utils::Extensions::ContainsIgnoreCase;
using Utils::Extensions::EqualsIgnoreCase;

namespace {
using CostumeType = CharacterCostume::CostumeType;
constexpr const char* AccessoryKey = "Accessory";
constexpr std::string_view TemplateEnding = ".prefab";

bool IsTemplate(std::string_view name) {
    return name.size() >= TemplateEnding.size() &&
           EqualsIgnoreCase(name.substr(name.size() - TemplateEnding.size()), TemplateEnding);
}

// Body and Skin share one object, so a skin colour goes to the same renderer as the dyes of the
// clothes.
const char* PartName(CostumeType type) {
    switch (type) {
        case CostumeType::Body:
        case CostumeType::Skin:
            return "Body";
        case CostumeType::Hair:
            return "Hair";
        case CostumeType::Beard:
            return "Beard";
        default:
            return "Head";
    }
}

std::vector<engine::Renderer*> RenderersOf(const SceneObject& model) {
    return model.GetAllInChildren<engine::Renderer>(true);
}

// Also of somebody who isn't shown just now. Soft bones that have been taken off are inactive until they are gone.
void CollectBones(SceneObject& bone, std::vector<SceneObject*>& bones) {
    if (!bone.OwnActive())
        return;
    // A parent goes in before its children, so the first entry is the bone where the walk began.
    // Wear relies on this for its fallback.
    bones.push_back(&bone);
    for (SceneObject* child : bone.Children())
        CollectBones(*child, bones);
}
}

CharacterCostume::CharacterCostume() = default;
CharacterCostume::~CharacterCostume() = default;

int CharacterCostume::ToRequiredColorCount(CostumeType type) {
    return type == CostumeType::Body || type == CostumeType::Head ? 3 : 1;
}

CharacterCostume::CostumeType CharacterCostume::GetCostumeType(std::string_view fileName) {
    const auto has = [&](std::string_view part) { return fileName.find(part) != std::string_view::npos; };
    // The first match wins and case counts. "Female_inner_01.prefab" is a Body by its "_inner_",
    // while "m_body_school_01.prefab" matches nothing and becomes a Body through the last line.
    return has("_hair_")    ? CostumeType::Hair
           : has("_head_")  ? CostumeType::Head
           : has("_inner_") ? CostumeType::Body
           : has("_beard_") ? CostumeType::Beard
                            : CostumeType::Body;
}

void CharacterCostume::Init(bool isMale, SceneObject* root, JiggleBonesController* jiggleBones, PlaneShadows* shadows) {
    _isMale = isMale;
    _root = root;
    _rootBone = root ? root->FindPath("Bip001") : nullptr;
    _jiggleController = jiggleBones;
    _shadows = shadows;
    _attachBoneHelper = std::make_unique<AttachBoneHelper>(_rootBone);
    _attachBoneHelper->Added.Add([this](SceneObject& model) {
        if (_shadows)
            _shadows->Add(RenderersOf(model));
    });
    _attachBoneHelper->Removed.Add([this](SceneObject& model) {
        if (_shadows)
            _shadows->Remove(RenderersOf(model));
    });
    // This drops the listeners of both signals, so whoever wants to hear them has to subscribe
    // after Init.
    ModelChanged.Clear();
    ColorChanged.Clear();
    // The flags start out false, and until this line has run no part counts as visible.
    _costumeVisible.fill(true);
}

void CharacterCostume::ChangeCostume(CostumeType type, std::string_view fileName) {
    // Eye and Lip lie past the parts that have a model, and a beard is ignored on a woman.
    if (Index(type) >= PartCount || (type == CostumeType::Beard && !_isMale))
        return;
    if (fileName.empty() || fileName == "none") {
        if (type != CostumeType::Body)
            RemoveCostume(type);
        return;
    }
    // Only the kind is remembered here. ChangeHairByHeadIndex adds the cut and the ending and
    // calls this method again, and the full name then passes this test.
    if (type == CostumeType::Hair && !IsTemplate(fileName)) {
        _currentHairName = fileName;
        ChangeHairByHeadIndex();
        return;
    }
    SetCostumeVisible(type, true);
    // The first request lifts the count from -1 to 1, later ones by one each.
    _costumeLoadQueueCount = std::max(_costumeLoadQueueCount, 0) + 1;
    // A newer request or a removal raises this number, which makes answers still on their way
    // outdated.
    const int request = ++_requests[Index(type)];
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, fileName, [this, type, request, name = std::string(fileName)](const auto& model) {
            // Failed and outdated answers are counted down too; otherwise IsCostumeLoaded would
            // stay false after one of them.
            --_costumeLoadQueueCount;
            if (model && _root && _rootBone && _requests[Index(type)] == request)
                OnPartLoaded(type, name, model->Build());
        });
}

void CharacterCostume::OnPartLoaded(CostumeType type, const std::string& fileName, SceneObject& model) {
    // The loaded model stays inactive, as it only supplies the mesh, materials and bones for the
    // character's own renderer.
    model.SetActive(false);
    const auto* source = model.GetInChildren<SkinnedMeshRenderer>(true);
    SkinnedMeshRenderer* part = source ? PartRenderer(type) : nullptr;
    if (!part)
        return engine::Destroy(model);
    if (type == CostumeType::Body)
        UpdateHoodyMode(fileName);
    if (type == CostumeType::Head) {
        // The name has to be set before the hair is chosen, because GetHeadIndex reads the cut
        // from it. The hair is a request of its own and may arrive after this hat's ModelChanged.
        _currentHeadName = fileName;
        ChangeHairByHeadIndex();
    }
    if (_jiggleController) {
        // The part's old soft bones go before the bones are collected, so that the new ones are
        // not matched with them.
        _jiggleController->Remove(static_cast<int>(type));
        if (auto* soft = model.GetInChildren<JiggleBonesController>(true)) {
            std::vector<SceneObject*> bones;
            CollectBones(*_rootBone, bones);
            _jiggleController->Add(*soft, bones, static_cast<int>(type));
        }
    }
    Wear(*part, *source);
    if (type == CostumeType::Body) {
        // Wear has just replaced the materials, and with them the skin colour and the dirt, so
        // both are applied again.
        ApplyColorToMaterial(CostumeType::Skin, ColorOf(CostumeType::Skin));
        ApplySkinEffect();
    }
    // A beard has no colour of its own here but takes that of the hair.
    ApplyColorToMaterial(type, ColorOf(type == CostumeType::Beard ? CostumeType::Hair : type));
    // The body is kept because attachments read their places from it. Other models can go now that
    // Wear has read them.
    if (type == CostumeType::Body)
        KeepBody(model);
    else
        engine::Destroy(model);
    ModelChanged();
}

// Its bones are the character's of the same names; one that he lacks is his root.
void CharacterCostume::Wear(SkinnedMeshRenderer& part, const SkinnedMeshRenderer& source) const {
    part.Shape = source.Shape;
    part.Box = source.Box;
    part.SetSharedMaterials(source.SharedMaterials());
    std::vector<SceneObject*> bones;
    CollectBones(*_rootBone, bones);
    // With the root bone inactive there is nothing to match, not even a fallback, so the part
    // keeps its old bones.
    if (bones.empty())
        return;
    part.Bones.clear();
    for (const auto& bone : source.Bones) {
        const auto same =
            std::ranges::find_if(bones, [&](const SceneObject* own) { return bone && own->Name == bone->Name; });
        // Each source bone gets exactly one entry, in the same order, because the weights of a
        // skinned mesh refer to bones by index. Skipping a missing one would shift all that
        // follow.
        part.Bones.emplace_back(same == bones.end() ? bones.front() : *same);
    }
}

void CharacterCostume::KeepBody(SceneObject& model) {
    if (_bodyModel)
        engine::Destroy(*_bodyModel);
    _bodyModel = &model;
    model.Name = "Worn body";
    model.SetParent(_root->Parent(), false);
    _attachBoneHelper->SetModelLink(&model);
}

void CharacterCostume::RemoveCostume(CostumeType type) {
    if (Index(type) >= PartCount)
        return;
    // A model still loading for this part must not put it back on after the removal.
    ++_requests[Index(type)];
    // Without a kind of hair, a later change of hat does not bring the hair back.
    if (type == CostumeType::Hair)
        _currentHairName.clear();
    SetCostumeVisible(type, false);
    if (_jiggleController)
        _jiggleController->Remove(static_cast<int>(type));
    ModelChanged();
}

SceneObject* CharacterCostume::PartObject(CostumeType type) const {
    if (!_root)
        return nullptr;
    const auto& parts = _root->Children();
    const auto found = std::ranges::find(parts, std::string_view(PartName(type)), &SceneObject::Name);
    return found == parts.end() ? nullptr : *found;
}

SkinnedMeshRenderer* CharacterCostume::PartRenderer(CostumeType type) const {
    const SceneObject* part = PartObject(type);
    return part ? part->Get<SkinnedMeshRenderer>() : nullptr;
}

void CharacterCostume::SetCostumeVisible(CostumeType type, bool isVisible) {
    if (Index(type) >= PartCount)
        return;
    const bool was = std::exchange(_costumeVisible[Index(type)], isVisible);
    // The new flag is already stored, as GetHeadIndex asks for it: a hidden hat calls for cut 1
    // instead of its own.
    if (type == CostumeType::Head && was != isVisible)
        ChangeHairByHeadIndex();
    UpdateCostumeVisible(type);
}

bool CharacterCostume::GetCostumeVisible(CostumeType type) const {
    return Index(type) < PartCount && _costumeVisible[Index(type)];
}

// What covers a part is worked out each time and never written into its flag, so hair under a hood
// returns by itself once the hood is gone. The type must be one of the parts, since the index is
// not checked here.
void CharacterCostume::UpdateCostumeVisible(CostumeType type) {
    const bool isCovered = (type == CostumeType::Hair && (_isHoodyMode || GetHeadIndex() == 0)) ||
                           (type == CostumeType::Head && _isHoodyMode);
    if (SceneObject* part = PartObject(type))
        part->SetActive(_visible && !isCovered && _costumeVisible[Index(type)]);
}

void CharacterCostume::UpdateHairAndHeadActivation() {
    UpdateCostumeVisible(CostumeType::Hair);
    UpdateCostumeVisible(CostumeType::Head);
}

void CharacterCostume::SetVisible(bool visible) {
    if (std::exchange(_visible, visible) == visible)
        return;
    // Skin is left out because it has no object apart from the body's.
    for (const CostumeType type : {CostumeType::Body, CostumeType::Head, CostumeType::Hair, CostumeType::Beard})
        UpdateCostumeVisible(type);
    UpdateAccessoryVisible();
}

void CharacterCostume::UpdateHoodyMode(std::string_view bodyName) {
    // "m_body_hoody_01.prefab" covers head and hair, "m_body_hoody_torn_01.prefab" does not.
    const bool isHoody = ContainsIgnoreCase(bodyName, "hoody") && !ContainsIgnoreCase(bodyName, "torn");
    if (std::exchange(_isHoodyMode, isHoody) != isHoody)
        UpdateHairAndHeadActivation();
}

// The digits at the end of a hat's name say which cut of hair fits below it: 0 for none.
int CharacterCostume::GetHeadIndex() const {
    constexpr std::size_t DigitsFromEnd = 2;
    std::string_view name = _currentHeadName;
    name = name.substr(0, name.rfind('.'));
    // Without a hat, or with a hidden one, the hair has cut 1.
    if (name.size() < DigitsFromEnd || !GetCostumeVisible(CostumeType::Head))
        return 1;
    int index = 0;
    // A name ending in "_03.prefab" gives 3. If the last two characters are not digits, the index
    // stays 0 and the hair is hidden.
    std::from_chars(name.data() + name.size() - DigitsFromEnd, name.data() + name.size(), index);
    return index;
}

void CharacterCostume::ChangeHairByHeadIndex() {
    if (_currentHairName.empty())
        return;
    UpdateHairAndHeadActivation();
    const int index = GetHeadIndex();
    // No cut fits, and the update above has already hidden the hair, so nothing is loaded.
    if (index == 0)
        return;
    const std::string_view two = index < 10 ? "_0" : "_";
    // Kind "m_hair_01" with index 3 becomes "m_hair_01_03.prefab", and with index 12
    // "m_hair_01_12.prefab".
    ChangeCostume(CostumeType::Hair, engine::Concat(_currentHairName, two, index, TemplateEnding));
}

void CharacterCostume::ChangeCostumeColor(CostumeType type, const ItemColor& color) {
    ApplyColorToMaterial(type, color);
    if (type == CostumeType::Hair)
        ApplyColorToMaterial(CostumeType::Beard, color);
    // The colour is kept even if no renderer took it, so a part that is still loading gets it on
    // arrival.
    _costumeColors[Index(type)] = color;
    ColorChanged(type, color);
}

void CharacterCostume::ApplyColorToMaterial(CostumeType type, const ItemColor& color) {
    if (!color.HasValue() || (type == CostumeType::Beard && !_isMale))
        return;
    if (SkinnedMeshRenderer* part = PartRenderer(type))
        ApplyColorToRenderer(color, *part);
}

// Cloth takes three dyes; skin and hair have one colour.
void CharacterCostume::ApplyColorToRenderer(const ItemColor& color, engine::Renderer& renderer) {
    static const engine::Property ThreeColors[] = {"_ThreeColor_1", "_ThreeColor_2", "_ThreeColor_3"};
    static const engine::Property SubColor = "_SubColor";
    for (const auto& material : renderer.OwnMaterials()) {
        const bool isCloth = material->Has(ThreeColors[0]);
        // A colour that doesn't suit a material passes it by. That lets the dyes and the skin
        // colour go to the same body renderer one after the other without overwriting each other.
        if (color.IsMultiColor() && isCloth)
            for (int i = 0; i < 3; ++i)
                material->Set(ThreeColors[i], color[i]);
        else if (!color.IsMultiColor() && !isCloth)
            material->Set(SubColor, color[0]);
    }
}

void CharacterCostume::ApplySkinEffect(std::string_view skinEffect) {
    if (std::exchange(_skinEffect, std::string(skinEffect)) != skinEffect)
        ApplySkinEffect();
}

void CharacterCostume::ApplySkinEffect() {
    SkinnedMeshRenderer* body = PartRenderer(CostumeType::Body);
    if (!body || (_skinEffect.empty() && body->SharedMaterials().empty()))
        return;
    for (const auto& material : body->OwnMaterials()) {
        // Both keywords are set each time, on or off, so going from "dirty" to "very_dirty" clears
        // the first, and any other text clears both.
        material->SetKeyword("DIRTY_ON", _skinEffect == "dirty");
        material->SetKeyword("VERY_DIRTY_ON", _skinEffect == "very_dirty");
    }
}

void CharacterCostume::SetAccessoryModel(std::string_view bone, std::string_view path) {
    if (path == _accessoryModelPath || !_attachBoneHelper)
        return;
    // The path is stored before the request, since the answer is compared with it: a model that
    // comes after another path was chosen is not built.
    _accessoryModelPath = path;
    _attachBoneHelper->RemoveAttach(AccessoryKey);
    if (path.empty())
        return;
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, path, [this, bone = std::string(bone), name = _accessoryModelPath](const auto& model) {
            if (model && _root && _accessoryModelPath == name)
                _attachBoneHelper->AddAttach(AccessoryKey, bone, model->Build());
        });
}

void CharacterCostume::SetAccessoryVisible(bool visible) {
    _accessoryVisible = visible;
    UpdateAccessoryVisible();
}

void CharacterCostume::UpdateAccessoryVisible() {
    // The accessory's own wish is kept apart from the character's visibility, so showing him again
    // does not reveal an accessory that was switched off.
    if (_attachBoneHelper)
        _attachBoneHelper->SetVisible(AccessoryKey, _accessoryVisible && _visible);
}

SceneObject* CharacterCostume::FindWeaponTip(SceneObject& equipment) {
    constexpr const char* Name = "Weapon_Tip";
    constexpr float Reach = 100;
    if (SceneObject* tip = KUtility::FindObjectByName(&equipment, Name, false))
        return tip;
    SceneObject* hand = KUtility::FindObjectByName(&equipment, "Attachment_RH", false);
    if (!hand)
        return nullptr;
    // The new tip hangs below the hand under the name searched for first, so the next call finds
    // it instead of making another.
    SceneObject& made = engine::World::Current().Create(Name, hand);
    made.Place().SetLocalPosition({-Reach, 0, 0});
    return &made;
}
