/*
 * Turns recipe records into recipe objects and answers what they ask of items and workbenches.
 * SetRecipes fills the container by way of Recipe::Make, which chooses the kind of recipe by its
 * type and builds its slots with CreateRecipeSlot. Afterwards the checks read only these objects,
 * apart from the search for the skill that teaches a recipe.
 */
#include "crafting/Recipe.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "gamedata/Recipes.h"
#include "gamedata/Skills.h"
#include "items/ItemData.h"
#include "progression/SkillSystem.h"

using Logic::Item::ItemData;
using Logic::Item::OrTagFilter;

namespace Crafting {

bool RecipeSlot::IsSuitableItem(const ItemData& item, bool ignoreSubReason) const {
    // An item to be modified must have a change left, so a ModifiableCount of 0 rules it out. With
    // ignoreSubReason that does not matter, and only the general check decides.
    return ItemSlot::IsSuitableItem(item, ignoreSubReason) &&
           (ignoreSubReason || !IsModifyBase || item.ModifiableCount > 0);
}

std::shared_ptr<Recipe> Recipe::Make(std::string_view id, const Yaml::Recipe& record) {
    std::shared_ptr<Recipe> recipe;
    // The kind has to be settled first, as code elsewhere tells recipes apart by dynamic_cast. The
    // common fields are then filled through the base.
    if (record.type == CraftType::Modify) {
        const auto modify = std::make_shared<RecipeModify>();
        modify->AddColorRate = record.add_color_rate;
        recipe = modify;
    } else {
        const auto craft = std::make_shared<RecipeCraft>();
        craft->PrototypeId = record.prototype_id;
        recipe = craft;
    }
    recipe->Id = id;
    recipe->Name = record.name;
    recipe->Category = record.category;
    recipe->Icon = record.icon;
    recipe->Season = record.season;
    recipe->Count = record.count;
    recipe->Subcategory = record.subcategory;
    recipe->Description = record.description;
    recipe->Type = record.type;
    recipe->MinLevel = record.min_level;
    recipe->MaxLevel = record.max_level;
    recipe->Entrusts = record.entrusts;
    recipe->DurationWait = static_cast<float>(record.duration_wait);
    recipe->AllowedWorkbench = OrTagFilter(record.workbench_tags);
    recipe->AllowedTool = OrTagFilter(record.tool_tags);
    for (const Yaml::RecipeSlot& row : record.slots) {
        const auto slot = RecipeContainer::CreateRecipeSlot(row);
        // Both conditions are needed: a slot called \"base\" in a recipe of another type is an
        // ordinary material. The flag is set now because the recipe holds its slots as const.
        slot->IsModifyBase = record.type == CraftType::Modify && slot->Id == "base";
        recipe->Slots.push_back(slot);
    }
    return recipe;
}

bool Recipe::IsValidWorkbench(const Artifact* workbench) const {
    if (!HasRequiredWorkbench())
        return true;
    if (!workbench)
        return false;
    // A workbench worn down to its minimum is refused, while one without a durability gauge
    // passes.
    if (const GaugePtr durability = workbench->Durability(); durability && durability->Get() <= durability->Min())
        return false;
    // One fitting tag is enough. For a wanted level 2, a tag of level 3 will do and one of level 1
    // will not.
    return std::ranges::any_of(AllowedWorkbench.Tags, [workbench](const auto& wanted) {
        const auto* tag = workbench->GetTag(wanted.Id);
        return tag && tag->Level >= wanted.Level;
    });
}

const Logic::Skill::Node* Recipe::GetOwnerSkill() const {
    return Logic::SkillSystem::Instance().FindSkill([this](const Logic::Skill::Node& node) {
        return std::ranges::any_of(node.Rewards, [this](const Logic::Skill::Reward& reward) {
            // A reward may have no record, so that is checked before its recipe ids are read.
            return reward.Record && std::ranges::count(reward.Record->recipe_ids, Id) > 0;
        });
    });
}

void RecipeContainer::SetRecipes(const engine::OrderedMap<std::string, Yaml::Recipe>& recipes) {
    // Cleared first, so that loading again replaces the recipes. OnInit runs once, when all are
    // in.
    Clear();
    for (const auto& [id, record] : recipes)
        Add(Recipe::Make(id, record));
    OnInit();
}

std::shared_ptr<RecipeSlot> RecipeContainer::CreateRecipeSlot(const Yaml::RecipeSlot& record) {
    auto slot = std::make_shared<RecipeSlot>();
    slot->Read(record);
    // The lower bound is the count that material checks work with: a record of 2 to 5 asks for 2.
    slot->Count = record.count_min;
    slot->CountMax = record.count_max;
    return slot;
}
}
