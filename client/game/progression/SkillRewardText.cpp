// What the rewards of a skill look like in words.

#include <cmath>

#include "engine/text/Concat.h"
#include "gamedata/Actions.h"
#include "gamedata/Animals.h"
#include "gamedata/Blueprints.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Recipes.h"
#include "gamedata/Skills.h"
#include "progression/SkillTree.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"

using engine::Concat;
using L10N::T;
using Shared::Skill::RewardType;

namespace Logic::Skill {
namespace {
using Names = std::vector<std::string>;

// Ids without a row in Table are left out, so the result can be shorter than the list of ids. With
// a link of Crafting and the id axe, the name is wrapped in a reference to Crafting/axe; with an
// empty link it stays plain.
template <class Table>
Names RecipeNames(const std::vector<std::string>& ids, std::string_view link) {
    Names names;
    for (const std::string& id : ids)
        if (const auto row = Table::Get(id))
            names.push_back(link.empty() ? std::string(row->name)
                                         : Concat("<ref>ui://Recipe/", link, '/', id, ',', row->name, "</ref>"));
    return names;
}

Names TagNames(const std::vector<std::string>& tags) {
    Names names;
    for (const std::string& tag : tags)
        names.emplace_back(LocalizeUtil::ActionTagName(tag));
    return names;
}

// False for an unknown modifier as well, so its value is shown without a sign.
bool AddsUp(std::string_view modifier) {
    const auto row = Yaml::SkillModifierYaml::Get(modifier);
    return row && row->reduce_type == "sum";
}

// The modifier's row decides both the number format and the sign. A ratio of 0.15 reads 15%, while
// a modifier without a row gets the whole-number format.
std::string ActionEnhancementText(const Yaml::Reward& reward) {
    const auto row = Yaml::SkillModifierYaml::Get(reward.modifier);
    const bool isRatio = row && row->increase_type == Shared::Ability::IncreaseType::Ratio;
    const std::string value = T::Format(isRatio ? "{0:0%}" : "{0:0}", reward.value);
    const std::string name = LocalizeUtil::GetModifierName(reward.modifier);
    // AddsUp has found a row for this same modifier, so row is not null in this branch and needs
    // no check of its own.
    if (AddsUp(reward.modifier))
        return T::_("[f1eee8]{0:l:{}| }[-] [bcb4a8]{1}[-] [fad257]{2}{3}[-]", TagNames(reward.tags), name,
                    row->inverse ? "-" : "+", value);
    return T::_("[f1eee8]{0:l:{}| }[-] [bcb4a8]{1}[-] [fad257]{2}[-]", TagNames(reward.tags), name, value);
}

// The type decides which fields of the reward are read. The result may hold one line, several or
// none, and none tells ToReadableText to look for a substitute.
Names Lines(const Yaml::Reward& reward, bool hasLink) {
    Names lines;
    switch (reward.type) {
        case RewardType::Generator:
            lines.push_back(T::_("[f1eee8]{0}[-] [bcb4a8]채집 요령[-]", reward.name));
            break;
        case RewardType::Recipe:
            // All recipes share one line, joined by commas in the format itself. Without hasLink
            // the empty link makes RecipeNames return plain names.
            lines.push_back(T::_("[f1eee8]{0:l:{}|, }[-] [bcb4a8]제작 방법[-]",
                                 RecipeNames<Yaml::RecipeDict>(reward.recipe_ids, hasLink ? "Crafting" : "")));
            break;
        case RewardType::Blueprint:
            lines.push_back(T::_("[f1eee8]{0:l:{}|, }[-] [bcb4a8]설치 방법[-]",
                                 RecipeNames<Yaml::BlueprintDict>(reward.blueprint_ids, hasLink ? "Building" : "")));
            break;
        case RewardType::CombatCapability:
        case RewardType::SocialCapability:
        case RewardType::LivingCapability:
            // Each modifier gets its own line, with one decimal at most: 2.5 stays 2.5 and 3.0
            // reads 3. The plus sign is chosen for each modifier separately.
            for (const auto& [modifier, value] : reward.modifiers)
                lines.push_back(
                    T::_(AddsUp(modifier) ? "[f1eee8]{0}[-] [fad257]+{1}[-]" : "[f1eee8]{0}[-] [fad257]{1}[-]",
                         LocalizeUtil::GetModifierName(modifier), T::Format("{0:0.#}", value)));
            break;
        case RewardType::Action:
            lines.push_back(T::_("[f1eee8]{0:l:{}| }[-] [fad257]습득[-]", TagNames(reward.tags)));
            break;
        case RewardType::ActionEnhancement:
            lines.push_back(ActionEnhancementText(reward));
            break;
        case RewardType::Farming:
            // A seed without an item prototype gives no line.
            if (const auto seed = Yaml::PrototypeYaml::GetItemPrototype(reward.seed_id, 1))
                lines.push_back(T::_("[f1eee8]{0}[-] [bcb4a8]재배 가능[-]", seed->Name));
            break;
        case RewardType::ActionPolicy:
            for (const auto& [id, level] : reward.action_policies) {
                const auto policy = Yaml::ActionPolicyList::Get(id);
                // A policy without a row is shown by its id, so its level still reaches the
                // player.
                const std::string name = policy ? std::string(policy->name) : id;
                const int number = static_cast<int>(level);
                // Level 1 is worded as newly learned, any other level as a rise: level 3 reads as
                // raised to level 3.
                lines.push_back(number == 1
                                    ? T::_("[f1eee8]{0} 전술[-] [fad257]습득[-]", name)
                                    : T::_("[f1eee8]{0} 전술[-] [fad257]레벨 {1}[-] [bcb4a8]로 상승[-]", name, number));
            }
            break;
        case RewardType::AdditionalActionSet: {
            // Only sets with a row contribute a name.
            Names names;
            for (const std::string& id : reward.action_sets)
                if (const auto set = Yaml::ActionSetYaml::Get(id))
                    names.push_back(set->Name);
            lines.push_back(T::_("[f1eee8]{0:l:{}|, }[-] [fad257]습득[-]", names));
            break;
        }
        case RewardType::PetTameable: {
            Names names;
            for (const int type : reward.entity_types)
                names.push_back(Yaml::AnimalYaml::GetName(type));
            lines.push_back(T::_("[f1eee8]{0:l:{}|, }[-] [fad257]포획 기술 습득[-]", names));
            break;
        }
        default:
            break;
    }
    return lines;
}
}

// Appends to what the caller already has in result, and ends each line with a newline so that
// several rewards can be written one after another.
void Reward::ToReadableText(std::string& result, bool hasLink) const {
    for (const std::string& line : Lines(*Record, hasLink))
        result += line + '\n';
    // This tests the whole text, not just this reward's lines. The type and id are written only if
    // result came in empty and no line was added.
    if (result.empty())
        result = Concat(T::GetName(Record->type), ": ", Id, '\n');
}
}
