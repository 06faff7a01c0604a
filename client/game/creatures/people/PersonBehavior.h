#pragma once

#include <string>
#include <string_view>

#include "creatures/AnimalBehavior.h"
#include "player/costume/CharacterCostume.h"

namespace engine {
class SkinnedMeshRenderer;
}

// The body of somebody who is no player. It moves like an animal, and is dressed like a player.
class PersonBehavior : public AnimalBehavior {
public:
    using CostumeType = CharacterCostume::CostumeType;

    PersonBehavior();
    ~PersonBehavior() override;

    bool IsMale() const { return _isMale; }
    virtual void ChangeCostume(CostumeType type, std::string_view fileName) { _costume.ChangeCostume(type, fileName); }
    void ChangeCostumeColor(CostumeType type, const ItemColor& color) { _costume.ChangeCostumeColor(type, color); }
    void ChangeAccessory(std::string_view bone, std::string_view path) { _costume.SetAccessoryModel(bone, path); }

    virtual void ChangeEquipment(const std::string& path);  // empty for bare hands
    void ChangeEquipmentForMotion(const std::string& path) override;
    void ReEquipCurrentWeapon() override;  // his own things
    virtual void ChangeEquipmentColor(const ItemColor& color);
    void SetWeaponVisible(bool visible);
    engine::SceneObject* WeaponTipTransform() const override { return _weaponTipTransform; }

    void OnCreate() override;

    REFLECTED_COMPONENT(PersonBehavior)

protected:
    CharacterCostume& Costume() { return _costume; }
    engine::SkinnedMeshRenderer* EquipmentRenderer() const;  // of what he holds, or null

private:
    void Hold(const std::string& path);
    void AttachEquipment(engine::SceneObject& equipObj);
    void DetachEquipment();
    void ApplyEquipmentColor();
    void UpdateWeaponTip();
    void OnModelChanged();

    bool _isMale = true;

    CharacterCostume _costume;
    std::string _equipmentPath;  // his own
    std::string _heldPath;       // what he holds now, or will as soon as its model is there
    engine::Ref<engine::SceneObject> _equipmentObj;
    ItemColor _equipmentColor;
    engine::Ref<engine::SceneObject> _weaponTipTransform;
};
