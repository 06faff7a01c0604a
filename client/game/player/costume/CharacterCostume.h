#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "engine/events/Signal.h"
#include "gamedata/ItemColor.h"

namespace engine {
class Renderer;
class SkinnedMeshRenderer;
}
class AttachBoneHelper;
class JiggleBonesController;
class PlaneShadows;

// What a human character wears: a body with its clothes, something on the head, hair, a beard, and a thing to show off.
// Each part is a model of its own, by the path of its template, that takes its place on the character's bones.
class CharacterCostume : public engine::Referable {
public:
    enum class CostumeType { Body = 0, Head = 1, Skin = 2, Hair = 3, Beard = 4, Eye = 5, Lip = 6, TotalCount = 7 };

    static constexpr const char* FlagAttachBone = "Attachment_Flag";

    CharacterCostume();
    ~CharacterCostume();

    engine::Signal<> ModelChanged;
    engine::Signal<CostumeType, const ItemColor&> ColorChanged;

    // `root` is the character's model, with the bones below "Bip001" and an object for each part. The others may be
    // null.
    void Init(bool isMale, engine::SceneObject* root, JiggleBonesController* jiggleBones, PlaneShadows* shadows);

    // By the path of a model. "none" or an empty path takes the part off; nobody goes without a body. Hair without
    // ".prefab" is a kind of which there is a cut for each sort of hat.
    void ChangeCostume(CostumeType type, std::string_view fileName);
    void RemoveCostume(CostumeType type);
    void ChangeCostumeColor(CostumeType type, const ItemColor& color);
    const ItemColor& ColorOf(CostumeType type) const { return _costumeColors[Index(type)]; }

    void SetCostumeVisible(CostumeType type, bool isVisible);
    bool GetCostumeVisible(CostumeType type) const;
    void SetVisible(bool visible);  // all of it
    void SetAccessoryModel(std::string_view bone, std::string_view path);
    void SetAccessoryVisible(bool visible);

    void ApplySkinEffect(std::string_view skinEffect);  // "dirty", "very_dirty" or none
    const std::string& GetSkinEffect() const { return _skinEffect; }

    bool IsCostumeLoaded() const { return _costumeLoadQueueCount == 0; }  // also false as long as nothing was asked for

    static int ToRequiredColorCount(CostumeType type);
    static CostumeType GetCostumeType(std::string_view fileName);
    static void ApplyColorToRenderer(const ItemColor& color, engine::Renderer& renderer);

    // Where arrows leave a weapon: what it says itself, else far along the right hand that holds it; null without one.
    static engine::SceneObject* FindWeaponTip(engine::SceneObject& equipment);

private:
    static constexpr std::size_t PartCount = 5;  // `Body` to `Beard`
    static std::size_t Index(CostumeType type) { return static_cast<std::size_t>(type); }

    void OnPartLoaded(CostumeType type, const std::string& fileName, engine::SceneObject& model);
    void Wear(engine::SkinnedMeshRenderer& part, const engine::SkinnedMeshRenderer& source) const;
    void KeepBody(engine::SceneObject& model);
    engine::SceneObject* PartObject(CostumeType type) const;
    engine::SkinnedMeshRenderer* PartRenderer(CostumeType type) const;
    void UpdateCostumeVisible(CostumeType type);
    void UpdateHairAndHeadActivation();
    void UpdateAccessoryVisible();
    void UpdateHoodyMode(std::string_view bodyName);
    int GetHeadIndex() const;
    void ChangeHairByHeadIndex();
    void ApplyColorToMaterial(CostumeType type, const ItemColor& color);
    void ApplySkinEffect();

    engine::Ref<engine::SceneObject> _root;
    engine::Ref<engine::SceneObject> _rootBone;
    engine::Ref<PlaneShadows> _shadows;
    engine::Ref<JiggleBonesController> _jiggleController;
    engine::Ref<engine::SceneObject> _bodyModel;  // as it was loaded, with the places for attachments
    std::unique_ptr<AttachBoneHelper> _attachBoneHelper;

    int _costumeLoadQueueCount = -1;         // parts on their way; -1 before the first
    std::array<int, PartCount> _requests{};  // only the newest one for each part counts
    std::string _currentHairName;
    std::string _currentHeadName;
    bool _isHoodyMode = false;
    bool _isMale = true;
    std::string _accessoryModelPath;
    bool _visible = true;
    bool _accessoryVisible = true;
    std::array<bool, PartCount> _costumeVisible{};
    std::array<ItemColor, 7> _costumeColors;
    std::string _skinEffect;
};
