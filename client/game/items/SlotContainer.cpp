/*
 * Keeps the items picked for each slot and works out from them what is full, what one unit uses up
 * and what can be filled in automatically. Derived classes supply the material slots, the stock
 * and the quantity; the tool slot is held here and comes behind the materials. A slot's picks form
 * one flat list, in which each unit owns a run of Count() items. Changes made through
 * SetSelectedItems reach SlotItemSelectionUpdated by signal, while bulk changes skip the signal
 * and call it once at the end.
 */
#include "items/SlotContainer.h"

#include <algorithm>

#include "text/T.h"

using L10N::T;
using Logic::Item::ItemDataList;
using Logic::Item::ItemPtr;
using Logic::Item::SafeLevel;

namespace {

// The first of the safest ones; null for none.
ItemPtr Safest(const ItemDataList& items) {
    const auto safest = std::ranges::max_element(items, {}, [](const ItemPtr& item) { return item->SafeLevel; });
    return safest == items.end() ? nullptr : *safest;
}
}

// --- A slot

int SlotInfo::TotalCount() const {
    return Count() * Parent.Quantity();
}

const ItemDataList& SlotInfo::PreviouslyAssignedItems() const {
    // The result is a reference, so the empty list has to outlive the call.
    static const ItemDataList none;
    return none;
}

ItemPtr SlotInfo::SafestItem() const {
    return Safest(_selectedItems);
}

// Items assigned earlier count towards full but not towards "some": a slot that needs 5, holds 3
// from before and has no picks is NoSelected. A slot that needs nothing is full from the start.
SlotInfo::SlotState SlotInfo::State() const {
    return CurrentCount() >= TotalCount() ? SlotState::FullSelected
           : _selectedItems.empty()       ? SlotState::NoSelected
                                          : SlotState::SomeSelected;
}

void SlotInfo::SetSelectedItems(const ItemDataList& items) {
    _selectedItems = items;
    // Cut to size before the signal, so listeners don't see more picks than the slot takes.
    CheckSelectedItems();
    ItemListUpdated();
}

// Cuts from the end of the list: at 3 per unit, going from 4 units to 2 turns 12 picks into the
// first 6. A negative total is raised to 0, as it would become a huge number in size_t. No signal
// is sent; the caller has to report the change.
void SlotInfo::CheckSelectedItems() {
    if (const auto most = static_cast<std::size_t>(std::max(TotalCount(), 0)); _selectedItems.size() > most)
        _selectedItems.resize(most);
}

void RecipeToolInfo::Refresh(int index, const OrTagFilter& allowedTags) {
    _toolTags = allowedTags;
    Index = index;
    Name = T::_("도구");
    // Comes last because it signals: listeners already read the new tags and index.
    SetSelectedItems({});
}

const Logic::Item::OrTagFilter& RecipeToolInfo::RequiredMaterials() const {
    static const OrTagFilter none;
    return none;
}

const std::vector<Yaml::SlotSourceInfo>& RecipeToolInfo::SlotSourceInfo() const {
    static const std::vector<Yaml::SlotSourceInfo> none;
    return none;
}

bool RecipeToolInfo::IsSuitableItem(const ItemData& item, bool ignoreSubReason) const {
    return !item.IsDestroyed() && item.HasTag(_toolTags, ignoreSubReason);
}

// --- All of them

SlotContainer::SlotContainer() : _tool(std::make_shared<RecipeToolInfo>(*this)) {
    Listen(*_tool);
}

// The slot's signal keeps a bare pointer to this container, so a slot that outlives it must have
// its listeners cleared first.
void SlotContainer::Listen(SlotInfo& slot) {
    slot.ItemListUpdated.Add([this] { SlotItemSelectionUpdated(); });
}

// With 3 materials, 0 to 2 are materials, 3 is the tool if one is required, and anything else
// gives null.
SlotPtr SlotContainer::GetSlotInfo(int index) const {
    const int materials = GetSlotCountExceptTool();
    if (index >= 0 && index < materials)
        return GetSlotInfoExceptTool(index);
    return index == materials && _tool->ToolRequired() ? _tool : nullptr;
}

std::vector<SlotPtr> SlotContainer::GetSlots() const {
    std::vector<SlotPtr> slots;
    for (int i = 0; i < SlotCount(); ++i)
        slots.push_back(GetSlotInfo(i));
    return slots;
}

void SlotContainer::SetCurrentSlotIndex(int index) {
    // Read before CurrentSlot is replaced, since SlotChanged reports the slot that was left. An
    // index without a slot leaves CurrentSlot null.
    const int before = CurrentSlot ? CurrentSlot->Index : -1;
    CurrentSlot = GetSlotInfo(index);
    SlotChanged(before);
}

// Trims all slots silently, then recalculates once, and only then tells the outside, which so
// finds the new state.
void SlotContainer::OnQuantityChanged() {
    for (const SlotPtr& slot : GetSlots())
        slot->CheckSelectedItems();
    SlotItemSelectionUpdated();
    QuantityChanged();
}

ItemDataList SlotContainer::GetSelectedMaterials() const {
    ItemDataList items;
    for (const SlotPtr& slot : GetSlots())
        items.insert(items.end(), slot->SelectedItems().begin(), slot->SelectedItems().end());
    return items;
}

std::set<std::string> SlotContainer::GatherOtherSlotsSelectedItemIds(const SlotInfo* except) const {
    std::set<std::string> ids;
    for (const SlotPtr& slot : GetSlots())
        if (slot.get() != except)
            for (const ItemPtr& item : slot->SelectedItems())
                ids.insert(item->Id);
    return ids;
}

bool SlotContainer::CanQuickFill(const SlotInfo& slot, const std::set<std::string>& selectedIds) const {
    return !slot.IsFull() && std::ranges::any_of(Items(), [&](const ItemPtr& item) {
        return !selectedIds.contains(item->Id) && slot.IsSuitableItem(*item, false);
    });
}

// Treats filling as a matching between missing units and unpicked items, looking at all slots
// together. Going slot by slot could spend an item on a slot that has other choices while a later
// slot could use nothing else.
void SlotContainer::QuickFill() {
    const std::set<std::string> selected = GatherOtherSlotsSelectedItemIds(nullptr);
    ItemDataList candidates;
    std::ranges::copy_if(Items(), std::back_inserter(candidates),
                         [&](const ItemPtr& item) { return !selected.contains(item->Id); });
    // The position in this list becomes the item's number in the matching. Items of equal priority
    // keep their order from Items().
    std::ranges::stable_sort(candidates,
                             [this](const ItemPtr& a, const ItemPtr& b) { return ItemPriorityComparison(*a, *b) < 0; });

    // Every unit that is missing asks for one of the items that fit.
    const std::vector<SlotPtr> slots = GetSlots();
    const auto missingIn = [](const SlotInfo& slot) { return std::max(slot.TotalCount() - slot.CurrentCount(), 0); };
    _matching.Reset();
    // Units are numbered through all slots: if the first lacks 2 and the second 3, they own 0 to 1
    // and 2 to 4. The second loop below must walk the slots in the same order to find the same
    // numbers.
    int unit = 0;
    for (const SlotPtr& slot : slots) {
        const int end = unit + missingIn(*slot);
        for (std::size_t i = 0; i < candidates.size(); ++i)
            if (unit < end && slot->IsSuitableItem(*candidates[i], false))
                for (int each = unit; each < end; ++each)
                    _matching.SetLink(each, static_cast<int>(i));
        unit = end;
    }
    _matching.Match();
    unit = 0;
    for (const SlotPtr& slot : slots) {
        // Taken before anything is added to this slot, because each added item lowers what is
        // missing.
        const int end = unit + missingIn(*slot);
        for (int each = end - 1; each >= unit; --each)
            if (const int found = _matching.GetLink(each); found >= 0)
                slot->AddSelectedItem(candidates[static_cast<std::size_t>(found)]);
        unit = end;
    }
    // AddSelectedItem sends no signal, so the recalculation is started here, once for all slots.
    SlotItemSelectionUpdated();
}

ItemPtr SlotContainer::GetSafestItem() const {
    ItemDataList safest;
    for (const SlotPtr& slot : GetSlots())
        if (const ItemPtr item = slot->SafestItem())
            safest.push_back(item);
    return Safest(safest);
}

// Averages over the items that are there, so a half-filled unit counts too. The tool is left out.
float SlotContainer::GetAverageMaterialsLevel(int index) const {
    const auto materials = CreateMaterialItemsDictionary(index, false);
    float sum = 0, count = 0;
    if (materials)
        for (const auto& [slot, items] : *materials)
            for (const ItemPtr& item : items) {
                sum += static_cast<float>(item->Level);
                ++count;
            }
    return count > 0 ? sum / count : 0;
}

// Cuts the run of one unit out of each slot's picks. With 3 per unit and 5 picks, unit 1 gets
// items 3 and 4; as that is one short, `canFinished` gives none instead. Only picked items are
// looked at, not those assigned earlier. The index must not be negative.
std::optional<SlotContainer::ItemsBySlot<ItemPtr>> SlotContainer::CreateMaterialItemsDictionary(
    int index, bool canFinished) const {
    if (index >= Quantity())
        return {};
    ItemsBySlot<ItemPtr> materials;
    for (int i = 0; i < GetSlotCountExceptTool(); ++i) {
        const SlotPtr slot = GetSlotInfoExceptTool(i);
        const ItemDataList& selected = slot->SelectedItems();
        const auto count = static_cast<std::size_t>(std::max(slot->Count(), 0));
        // Both ends are held to the list's size, so a unit beyond the picks gets an empty run:
        // unit 2 of the same slot runs from 5 to 5.
        const std::size_t begin = std::min(static_cast<std::size_t>(index) * count, selected.size());
        const std::size_t end = std::min(begin + count, selected.size());
        if (canFinished && end - begin < count)
            return {};
        materials[slot->Id()].assign(selected.begin() + static_cast<std::ptrdiff_t>(begin),
                                     selected.begin() + static_cast<std::ptrdiff_t>(end));
    }
    return materials;
}

std::optional<SlotContainer::ItemsBySlot<std::string>> SlotContainer::CreateMaterialsDictionary(
    int index, bool canFinished) const {
    const auto items = CreateMaterialItemsDictionary(index, canFinished);
    if (!items)
        return {};
    ItemsBySlot<std::string> ids;
    for (const auto& [slot, list] : *items) {
        std::vector<std::string>& own = ids[slot];
        for (const ItemPtr& item : list)
            own.push_back(item->Id);
    }
    return ids;
}

std::string SlotContainer::GetToolItemId() const {
    const ItemPtr tool = _tool->ToolRequired() ? _tool->GetSelectedItem() : nullptr;
    return tool ? tool->Id : std::string();
}
