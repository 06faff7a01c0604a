#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/DictionaryIgnoreCase.h"
#include "creatures/people/IBubbleTalkable.h"
#include "creatures/people/PersonBehavior.h"

// Somebody who plays a part in a scene of the story. No server knows him. He keeps in mind what he wears, by names:
//
//   "Body", "Head", "Hair", "Beard", "Equipment"    the path of a model
//   "Skin_color", "Hair_color"                      a colour, "RRGGBB"
//   "Body_color_0", "Body_color_1", "Body_color_2"  colours of what is dyed in three; so for "Head" and "Equipment"
class NPCActorBehavior : public PersonBehavior, public IBubbleTalkable {
public:
    using CostumeNames = DictionaryIgnoreCase<std::string>;

    void ChangeCostume(CostumeType type, std::string_view fileName) override;
    void ChangeEquipment(const std::string& path) override;
    void ChangeEquipmentColor(const ItemColor& color) override;
    void RandomCostumeColors();  // such as suit his clothes
    void RandomClothColors();    // of his clothes and hat alone
    void ReloadCostumes();       // all that he keeps in mind
    void UpdateStoredCostumeColors();

    const CostumeNames& GetCostumeDictionary() const { return _costumeNames; }
    std::string GetCostumePath(std::string_view part) const;  // empty for none
    std::string GetCostumeName(std::string_view part) const;  // without its folder
    std::string GetStoredEquipmentModelName() const { return GetCostumeName("Equipment"); }
    std::string GetEquipmentModelName() const;  // of what he really holds
    void ResetCostumeDict() { _costumeNames = {}; }
    ItemColor GetStoredThreeColors(std::string_view key) const;  // for "Body_color"; empty unless there are all three
    engine::Color GetStoredColor(std::string_view key) const;    // clear for none

    engine::SceneObject& GetGameObject() override { return Object(); }
    bool IsTalkerVisible() override { return WillBeRendered(); }
    engine::SceneObject* GetTalkBubbleTransform() override { return GetBodyPartTransform(BodyPart::Head, false); }
    std::string GetDisplayName() override { return _npcDisplayName; }
    std::string GetName() const override { return _npcDisplayName; }

    void Select(bool, const engine::Color&, float) override {}

    void OnCreate() override;

    REFLECTED_COMPONENT(NPCActorBehavior)

private:
    void StoreCostumeColor(std::string_view name, const ItemColor& color);
    void RandomCostumeColorWithPart(CostumeType type);

    static inline std::uint64_t _nextNPCEntityId = 50000;

    std::string _npcDisplayName;  // one is made up when it is empty
    bool _applyStoredColorsOnStart = false;
    bool _randomCostumeColor = true;
    CostumeNames _costumeNames;
};
