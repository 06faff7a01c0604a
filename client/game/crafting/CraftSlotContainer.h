/*
 * Joins the data of a recipe to the general slot container, so that items can be selected for it.
 * Each slot answers the container's questions from the recipe slot that it shares, and the
 * container adds the recipe, the workbench, the quantity and a stored state. Set has to come
 * before anything that reads the recipe.
 */
#pragma once

#include "crafting/Recipe.h"
#include "engine/objects/Ref.h"
#include "items/SlotContainer.h"
#include "messages/items/PropKey.h"
#include "player/EntityRef.h"

class Artifact;
namespace Logic::Item {
class Inventory;
}
namespace Messages {
struct CraftEstimation;
}

// A slot of a recipe.
class CraftSlotInfo : public SlotInfo {
public:
    // The base is initialised before the member, so the name is read before the pointer is moved
    // away.
    CraftSlotInfo(SlotContainer& parent, std::shared_ptr<const Crafting::RecipeSlot> slot, int index)
        : SlotInfo(parent, index, slot->Name), _slot(std::move(slot)) {}

    bool IsModifyBase() const { return _slot->IsModifyBase; }

    std::string Id() const override { return _slot->Id; }
    const OrTagFilter& RequiredTags() const override { return _slot->AllowedTags; }
    const OrTagFilter& RequiredMaterials() const override { return _slot->AllowedMaterials; }
    const std::vector<Yaml::SlotSourceInfo>& SlotSourceInfo() const override { return _slot->SlotSourceInfos; }
    int Count() const override { return _slot->Count; }
    int RequiredLevel() const override { return _slot->RequiredLevel; }
    bool IsSuitableItem(const ItemData& item, bool ignoreSubReason) const override {
        return _slot->IsSuitableItem(item, ignoreSubReason);
    }

private:
    // Shared with the recipe, so the slot stays valid even if the recipe is let go.
    std::shared_ptr<const Crafting::RecipeSlot> _slot;
};

// A craft that the player prepares.
class CraftSlotContainer : public SlotContainerOf<CraftSlotInfo> {
public:
    enum class CraftState { CanQuickFill, ToolNotReady, MaterialsNotReady, ReadyToCraft };
    // The highest answer of CalcMaxQuantity, which also ends its doubling: 16 is the first step
    // past it.
    static constexpr int MostUnits = 15;

    Crafting::RecipePtr Recipe;     // null before the first one
    EntityRef<Artifact> Workbench;  // null for the bare hands
    // A stored result, not worked out on reading: it is as fresh as the last
    // SlotItemSelectionUpdated.
    CraftState State = CraftState::MaterialsNotReady;

    void Set(Crafting::RecipePtr recipe, Artifact* workbench, const Logic::Item::Inventory& inventory);
    bool ReadyToRequestEstimation() const { return Recipe && State == CraftState::ReadyToCraft; }
    void GetEstimation(std::function<void(const Messages::CraftEstimation*)> onResult) const;  // null for a failure
    std::optional<Messages::PropKey> GetWorkbench() const;

    const ItemDataList& Items() const override;
    int Quantity() const override { return _quantity; }
    void SetQuantity(int value) override;
    int CalcMaxQuantity() const override;  // with all that the player has
    int ItemPriorityComparison(const ItemData& a, const ItemData& b) const override;

protected:
    void SlotItemSelectionUpdated() override { State = GetReadyState(); }

private:
    CraftState GetReadyState() const;

    // Not owned. Null until Set, and Items gives an empty list so long.
    const Logic::Item::Inventory* _inventory = nullptr;
    // At least 1, as SetQuantity raises smaller values.
    int _quantity = 1;
};
