/*
 * Turns the blueprint of the bound building site into slots, and works out from what lies in them
 * what the player can do next. Set() binds the site and the inventory and builds the slots anew;
 * the SetPrev calls then fill in, by slot id, what the site holds already, so they have to come
 * after it. SlotItemSelectionUpdated() stores the result of GetReadyState() in State, and an
 * estimate may be asked for in just one of those states.
 */
#include "buildings/BuildSlotContainer.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "items/Inventory.h"
#include "messages/buildings/Construction.h"
#include "messages/items/Item.h"
#include "net/Connections.h"

void BuildSlotInfo::SetPrevMaterials(const std::vector<Messages::Item>& items) {
    // Replaces the known items but leaves the dummy count alone; PreviouslyAssignedItemsCount()
    // adds the two, so 2 items and a dummy count of 3 make 5.
    _previouslyAssignedItems.clear();
    for (const Messages::Item& item : items)
        _previouslyAssignedItems.push_back(std::make_shared<ItemData>(item));
    ItemListUpdated();
}

void BuildSlotInfo::SetPrevAssignedItemsDummyCount(int count) {
    _previouslyAssignedDummyCount = count;
    ItemListUpdated();
}

void BuildSlotContainer::Set(::Artifact& artifact, const Logic::Item::Inventory& inventory) {
    Artifact = &artifact;
    _inventory = &inventory;
    ClearSlots();
    const Building::BlueprintPtr blueprint = Blueprint();
    if (blueprint)
        for (std::size_t i = 0; i < blueprint->Slots.size(); ++i) {
            const auto& slot = blueprint->Slots[i];
            // Count() multiplies by this: a slot of 4 with a modifier of 3 asks for 12.
            const int modifier = blueprint->IsSizeVariable ? slot->GetSlotCountModifier(artifact.Size) : 1;
            AddSlot(std::make_shared<BuildSlotInfo>(*this, slot, static_cast<int>(i), modifier));
        }
    // The tool takes the index after the last material slot: with slots 0 to 2 it gets 3. Without
    // a blueprint there are no material slots and the filter is empty.
    Tool().Refresh(static_cast<int>(Slots.size()), blueprint ? blueprint->AllowedToolTag : Logic::Item::OrTagFilter());
    SelectFirstIncompletedSlot();
    SlotItemSelectionUpdated();
}

Building::BlueprintPtr BuildSlotContainer::Blueprint() const {
    return Artifact ? Artifact->Blueprint : nullptr;
}

void BuildSlotContainer::SetPrevMaterial(
    const engine::OrderedMap<std::string, std::vector<Messages::Item>>& materials) {
    for (const auto& slot : Slots)
        slot->SetPrevMaterials(materials.Get(slot->Id()));
}

void BuildSlotContainer::SetPrevAssignedItemsDummyCount(const engine::OrderedMap<std::string, int>& counts) {
    for (const auto& slot : Slots)
        slot->SetPrevAssignedItemsDummyCount(counts.Get(slot->Id()));
}

SlotPtr BuildSlotContainer::GetFirstIncompletedSlot() const {
    for (const SlotPtr& slot : GetSlots())
        if (!slot->IsFull())
            return slot;
    return GetSlotInfo(0);
}

const BuildSlotContainer::ItemDataList& BuildSlotContainer::Items() const {
    // Static, because a reference is returned and there may be no inventory before Set().
    static const ItemDataList none;
    return _inventory ? _inventory->Items : none;
}

BuildSlotContainer::BuildState BuildSlotContainer::GetReadyState() const {
    const std::set<std::string> selected = GatherOtherSlotsSelectedItemIds(nullptr);
    const auto canFill = [&](const SlotPtr& slot) { return CanQuickFill(*slot, selected); };
    const bool hasNew = std::ranges::any_of(Slots, [](const auto& slot) { return !slot->SelectedItems().empty(); });
    const std::vector<SlotPtr> all = GetSlots();
    // While a slot is not full, nothing can be built. A fresh selection then counts before quick
    // filling, and quick filling before MaterialsNotReady.
    if (!std::ranges::all_of(all, [](const SlotPtr& slot) { return slot->IsFull(); }))
        return hasNew                              ? BuildState::ReadyToPutMaterials
               : std::ranges::any_of(all, canFill) ? BuildState::CanQuickFill
                                                   : BuildState::MaterialsNotReady;
    if (!hasNew)
        return BuildState::ReadyToBuild;
    // All slots are full, but partly with items that are only selected; if the blueprint is not
    // available, they can still be put in.
    const Building::BlueprintPtr blueprint = Blueprint();
    return blueprint && blueprint->Available ? BuildState::ReadyToPutMaterialsAndBuild
                                             : BuildState::ReadyToPutMaterials;
}

// Negative for the lower SafeLevel, then for the larger count: 5 against 2 gives 2 - 5 = -3. The
// id settles a tie.
int BuildSlotContainer::ItemPriorityComparison(const ItemData& a, const ItemData& b) const {
    if (a.SafeLevel != b.SafeLevel)
        return a.SafeLevel < b.SafeLevel ? -1 : 1;
    return a.ModifiableCount != b.ModifiableCount ? b.ModifiableCount - a.ModifiableCount : a.Id.compare(b.Id);
}

bool BuildSlotContainer::ReadyToRequestEstimation() const {
    return Artifact && State == BuildState::ReadyToPutMaterialsAndBuild;
}

// Needs a bound site, which ReadyToRequestEstimation() checks. The result points to the handler's
// argument, so a receiver should copy what it keeps.
void BuildSlotContainer::GetEstimation(std::function<void(const Messages::BuildEstimation*)> onResult) const {
    Connections::Frontend()
        .Ask(Messages::EstimateBuild{Artifact->EntityId, Artifact->WorldTile, GetToolItemId(),
                                     CreateMaterialsDictionary(0, false).value_or(ItemsBySlot<std::string>())})
        .On<Messages::BuildEstimation>([onResult](const Messages::BuildEstimation& answer) { onResult(&answer); })
        .Rest([onResult](const R7Network::Packet&) { onResult(nullptr); });
}
