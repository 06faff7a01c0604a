/*
 * Dresses a person out of a single number. OnFirstFrame hashes the letters of the entity id into a
 * key, and LoadCostume uses it to draw models, colours, skin and equipment from the table that
 * belongs to the entity type. LoadCostume can also be called from outside with a key of another
 * origin, as RescueTarget does with one made from its tile. The last key used is kept, so the same
 * one does not dress him twice.
 */
#include "creatures/people/HumanBehavior.h"

#include <algorithm>
#include <array>

#include "core/KUtility.h"
#include "core/ListExtensions.h"
#include "core/StringExtensions.h"
#include "engine/assets/Assets.h"
#include "engine/objects/ReflectComponent.h"
#include "player/appearance/CostumeTable.h"
#include "text/T.h"

using L10N::T;

REFLECT(HumanBehavior::CostumePair, EntityType, Table)
REFLECT_COMPONENT(HumanBehavior, PersonBehavior, FIELDS(_costumePairs), CALLS())

namespace {

// Each letter is hashed together with the result so far, so the order of the letters counts as
// well. An empty id gives 0, the value _curCostumeKey starts with.
std::int32_t KeyOf(std::string_view entityId) {
    std::int32_t key = 0;
    for (const char letter : entityId)
        key = KUtility::GetRandomHash(key, letter);
    return key;
}

ItemColor ColorOf(const std::vector<engine::Color>& colors) {
    ItemColor result(static_cast<int>(colors.size()));
    for (int i = 0; i < result.Count(); ++i)
        result.SetColor(i, colors[static_cast<std::size_t>(i)]);
    return result;
}
}

void HumanBehavior::OnFirstFrame() {
    PersonBehavior::OnFirstFrame();
    if (!EntityId.empty())
        LoadCostume(EntityTypeId, KeyOf(EntityId));
}

void HumanBehavior::LoadCostume(int entityType, std::int32_t costumeKey) {
    const auto pair = std::ranges::find(_costumePairs, entityType, &CostumePair::EntityType);
    const auto table = pair == _costumePairs.end() ? nullptr : engine::Assets::Load<CostumeTable>(pair->Table);
    // The key is stored only below this check. A call for a type without a table therefore changes
    // nothing, and the same key can still be used later.
    if (!table || costumeKey == _curCostumeKey)
        return;
    _curCostumeKey = costumeKey;
    for (const CostumeType type : {CostumeType::Body, CostumeType::Head, CostumeType::Hair, CostumeType::Beard}) {
        if (type == CostumeType::Beard && !IsMale())
            continue;
        const CostumeTable::Costume costume = table->GetRandomCostume(costumeKey, type);
        // An empty path means the table has nothing for this part, and what he wears there stays.
        if (costume.Path.empty())
            continue;
        // There is a cut of the hair for each sort of hat, told by the number at its end.
        std::string_view name = costume.Path;
        // Ten letters are cut in all: "Hair_A_01.prefab" becomes "Hair_A". Only the ending is
        // compared, in any case of letters; the three letters before it go whatever they are. The
        // name must be longer than ten, so that something is left.
        constexpr std::string_view Number = "_01", Ending = ".prefab";
        if (type == CostumeType::Hair && name.size() > Number.size() + Ending.size() &&
            Utils::Extensions::EqualsIgnoreCase(name.substr(name.size() - Ending.size()), Ending))
            name.remove_suffix(Number.size() + Ending.size());
        ChangeCostume(type, name);
        ChangeCostumeColor(type, ColorOf(costume.Color));
    }
    ChangeCostumeColor(CostumeType::Skin, ItemColor(table->GetRandomSkinColor(costumeKey)));
    const CostumeTable::Costume equipment = table->GetRandomEquipment(costumeKey);
    ChangeEquipment(equipment.Path);
    ChangeEquipmentColor(ColorOf(equipment.Color));
}

std::string HumanBehavior::GetAttackNameForDeathMsg() const {
    const std::array phrases{T::_("에게 찔려"), T::_("에게 맞아"), T::_("에게 공격 당해"), T::_("에게 습격 당해"),
                             T::_("에게 머리를 맞아 ")};
    return std::string(Utils::Extensions::Random(phrases));
}
