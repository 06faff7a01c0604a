/*
 * Prepares one craft: Set takes a recipe, a workbench and an inventory, builds a slot for each
 * recipe slot and works out how ready the craft is. Later changes of the selected items pass
 * through SlotItemSelectionUpdated, which stores the new state. The selection then serves both the
 * estimate and the queue that CraftSystem builds.
 */
#include "crafting/CraftSlotContainer.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "crafting/CraftSystem.h"
#include "crafting/RecipeSystem.h"
#include "items/Inventory.h"
#include "messages/items/Craft.h"

// Needs a recipe that is not null. The inventory is kept by address and must outlive its use here.
// The quantity goes back to 1 without OnQuantityChanged, and the state is worked out last, when
// slots and tool are in place.
void CraftSlotContainer::Set(Crafting::RecipePtr recipe, Artifact* workbench, const Logic::Item::Inventory& inventory) {
    Recipe = std::move(recipe);
    Workbench = workbench;
    _inventory = &inventory;
    _quantity = 1;
    ClearSlots();
    for (std::size_t i = 0; i < Recipe->Slots.size(); ++i)
        AddSlot(std::make_shared<CraftSlotInfo>(*this, Recipe->Slots[i], static_cast<int>(i)));
    Tool().Refresh(static_cast<int>(Slots.size()), Recipe->AllowedTool);
    CurrentSlot = GetSlotInfo(0);
    SlotItemSelectionUpdated();
}

const CraftSlotContainer::ItemDataList& CraftSlotContainer::Items() const {
    static const ItemDataList none;
    return _inventory ? _inventory->Items : none;
}

void CraftSlotContainer::SetQuantity(int value) {
    // The new value is stored before the comparison, so OnQuantityChanged already sees it. A value
    // of 0 or -3 becomes 1, and setting the same quantity again tells nobody.
    if (const int quantity = std::max(1, value); std::exchange(_quantity, quantity) != quantity)
        OnQuantityChanged();
}

// Doubles until it is too much, then halves the gap.
int CraftSlotContainer::CalcMaxQuantity() const {
    // With material for 11 units, 1, 2, 4 and 8 pass and 16 fails; then 12 fails, 10 and 11 pass,
    // and 11 is the answer. Not even one unit gives 0.
    int enough = 0, tooMany = 1;
    while (RecipeSystem::HasMaterials(*Recipe, tooMany)) {
        if (tooMany > MostUnits)
            return MostUnits;
        enough = tooMany;
        tooMany *= 2;
    }
    while (tooMany - enough > 1) {
        const int middle = (enough + tooMany) / 2;
        (RecipeSystem::HasMaterials(*Recipe, middle) ? enough : tooMany) = middle;
    }
    return enough;
}

CraftSlotContainer::CraftState CraftSlotContainer::GetReadyState() const {
    const std::set<std::string> selected = GatherOtherSlotsSelectedItemIds(nullptr);
    const std::vector<SlotPtr> slots = GetSlots();
    // The order decides: full slots win, then a possible quick fill, and a missing tool is only
    // named when neither holds.
    if (std::ranges::all_of(slots, [](const SlotPtr& slot) { return slot->IsFull(); }))
        return CraftState::ReadyToCraft;
    if (std::ranges::any_of(slots, [&](const SlotPtr& slot) { return CanQuickFill(*slot, selected); }))
        return CraftState::CanQuickFill;
    return Tool().ToolRequired() && !Tool().IsFull() ? CraftState::ToolNotReady : CraftState::MaterialsNotReady;
}

// Things that are neither locked nor needed go first, and those that are not what is being made.
int CraftSlotContainer::ItemPriorityComparison(const ItemData& a, const ItemData& b) const {
    if (a.SafeLevel != b.SafeLevel)
        return a.SafeLevel < b.SafeLevel ? -1 : 1;
    if (const auto* craft = dynamic_cast<const Crafting::RecipeCraft*>(Recipe.get())) {
        const bool isProductA = a.PrototypeId == craft->PrototypeId, isProductB = b.PrototypeId == craft->PrototypeId;
        if (isProductA != isProductB)
            return isProductA ? 1 : -1;
    }
    // More changes left go first: 3 against 1 gives -2. The id settles ties, so the order stays
    // the same from call to call.
    return a.ModifiableCount != b.ModifiableCount ? b.ModifiableCount - a.ModifiableCount : a.Id.compare(b.Id);
}

std::optional<Messages::PropKey> CraftSlotContainer::GetWorkbench() const {
    return Workbench ? std::optional(Workbench->GetPropKey()) : std::nullopt;
}

void CraftSlotContainer::GetEstimation(std::function<void(const Messages::CraftEstimation*)> onResult) const {
    // Only unit 0 is estimated, whatever the quantity. Recipe must be set, which
    // ReadyToRequestEstimation checks.
    CraftSystem::CraftEstimation({Recipe->Id, CreateMaterialsDictionary(0, false).value_or(ItemsBySlot<std::string>()),
                                  GetToolItemId(), GetWorkbench()},
                                 std::move(onResult));
}
