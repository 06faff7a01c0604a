#pragma once

#include "items/CategoryItem.h"
#include "items/ItemSlot.h"
#include "shared/Item.h"

class Artifact;
namespace Logic::Skill {
class Node;
}
namespace Yaml {
struct Recipe;
struct RecipeSlot;
}

namespace Crafting {

struct RecipeSlot : Logic::Item::ItemSlot {
    int CountMax = 0;
    bool IsModifyBase = false;  // what lies in it is changed, not used up

    bool IsSuitableItem(const Logic::Item::ItemData& item, bool ignoreSubReason) const override;
};

// How to make something out of materials, or how to change a thing.
class Recipe : public CategoryItem {
public:
    using CraftType = Shared::Item::CraftType;
    using OrTagFilter = Logic::Item::OrTagFilter;

    int Count = 0;  // made at once
    std::string Subcategory;
    std::string Description;
    CraftType Type = CraftType::Craft;
    int MinLevel = 0;
    int MaxLevel = 0;
    bool Entrusts = false;   // the workbench goes on by itself
    float DurationWait = 0;  // seconds that it takes then
    OrTagFilter AllowedWorkbench;
    OrTagFilter AllowedTool;
    std::vector<std::shared_ptr<const RecipeSlot>> Slots;

    bool HasRequiredWorkbench() const { return AllowedWorkbench.Count() > 0; }
    bool HasRequiredTool() const { return AllowedTool.Count() > 0; }
    bool IsValidWorkbench(const Artifact* workbench) const;  // null is good for what needs none
    const Logic::Skill::Node* GetOwnerSkill() const;         // which teaches it; null for none

    static std::shared_ptr<Recipe> Make(std::string_view id, const Yaml::Recipe& record);
};
using RecipePtr = std::shared_ptr<Recipe>;

class RecipeCraft : public Recipe {
public:
    std::string PrototypeId;  // of what is made

protected:
    std::string_view KindName() const override { return "RecipeCraft"; }
};

class RecipeModify : public Recipe {
public:
    float AddColorRate = 0;  // how strongly it dyes or bleaches, up to 1

protected:
    std::string_view KindName() const override { return "RecipeModify"; }
};

using RecipeCategory = CategoryGeneric<Recipe>;

class RecipeContainer : public GenericRecipeContainer<Recipe, RecipeCategory> {
public:
    void SetRecipes(const engine::OrderedMap<std::string, Yaml::Recipe>& recipes);
    static std::shared_ptr<RecipeSlot> CreateRecipeSlot(const Yaml::RecipeSlot& record);
};
}
