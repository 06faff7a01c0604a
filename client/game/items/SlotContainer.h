#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/types/OrderedMap.h"
#include "gamedata/Sources.h"
#include "items/BipartiteMatching.h"
#include "items/ItemData.h"

// What the player puts into something that he makes: the items that he picked, slot by slot, and what is missing still.
// Crafts and buildings share this.
class SlotContainer;

class SlotInfo {
public:
    using ItemData = Logic::Item::ItemData;
    using ItemDataList = Logic::Item::ItemDataList;
    using ItemPtr = Logic::Item::ItemPtr;
    using OrTagFilter = Logic::Item::OrTagFilter;
    enum class SlotState { NoSelected, SomeSelected, FullSelected };

    engine::Signal<> ItemListUpdated;

    SlotContainer& Parent;
    int Index = 0;
    std::string Name;

    explicit SlotInfo(SlotContainer& parent, int index = 0, std::string name = {})
        : Parent(parent), Index(index), Name(std::move(name)) {}
    virtual ~SlotInfo() = default;

    virtual std::string Id() const = 0;
    virtual const OrTagFilter& RequiredTags() const = 0;
    virtual const OrTagFilter& RequiredMaterials() const = 0;
    virtual const std::vector<Yaml::SlotSourceInfo>& SlotSourceInfo() const = 0;  // where such things come from
    virtual int Count() const = 0;                                                // for one unit
    virtual int TotalCount() const;
    virtual int RequiredLevel() const = 0;
    virtual bool IsSuitableItem(const ItemData& item, bool ignoreSubReason) const = 0;

    // What lies in it already and can't be taken back: that may be more than the items that are known.
    virtual const ItemDataList& PreviouslyAssignedItems() const;
    virtual int PreviouslyAssignedItemsCount() const { return 0; }

    const ItemDataList& SelectedItems() const { return _selectedItems; }
    ItemPtr SafestItem() const;  // of them, the one that the player would miss most
    int CurrentCount() const { return PreviouslyAssignedItemsCount() + static_cast<int>(_selectedItems.size()); }
    SlotState State() const;
    bool IsFull() const { return State() == SlotState::FullSelected; }

    void AddSelectedItem(const ItemPtr& item) { _selectedItems.push_back(item); }  // tells nobody
    void SetSelectedItems(const ItemDataList& items);                              // as many as fit
    void CheckSelectedItems();                                                     // after it needs fewer

private:
    ItemDataList _selectedItems;
};
using SlotPtr = std::shared_ptr<SlotInfo>;

// The tool that the work needs: one, whatever the amount.
class RecipeToolInfo : public SlotInfo {
public:
    using SlotInfo::SlotInfo;

    bool ToolRequired() const { return _toolTags.Count() > 0; }
    ItemPtr GetSelectedItem() const { return SelectedItems().empty() ? nullptr : SelectedItems().front(); }
    void Refresh(int index, const OrTagFilter& allowedTags);  // for other work

    std::string Id() const override { return "tool"; }
    const OrTagFilter& RequiredTags() const override { return _toolTags; }
    const OrTagFilter& RequiredMaterials() const override;
    const std::vector<Yaml::SlotSourceInfo>& SlotSourceInfo() const override;
    int Count() const override { return 1; }
    int TotalCount() const override { return 1; }
    int RequiredLevel() const override { return _toolTags.RequiredLevel(); }
    bool IsSuitableItem(const ItemData& item, bool ignoreSubReason) const override;  // also what he wears

private:
    OrTagFilter _toolTags;
};

// The slots for the materials, numbered from 0, and behind them the one for the tool, when one is needed.
class SlotContainer {
public:
    using ItemData = Logic::Item::ItemData;
    using ItemDataList = Logic::Item::ItemDataList;
    using ItemPtr = Logic::Item::ItemPtr;
    template <class T>
    using ItemsBySlot = engine::OrderedMap<std::string, std::vector<T>>;

    engine::Signal<int> SlotChanged;       // the player looks at another one; which it was, or -1
    engine::Signal<> SlotMaterialUpdated;  // there is more in a site than before
    engine::Signal<> QuantityChanged;

    SlotContainer();
    virtual ~SlotContainer() = default;
    SlotContainer(const SlotContainer&) = delete;
    SlotContainer& operator=(const SlotContainer&) = delete;

    RecipeToolInfo& Tool() const { return *_tool; }
    int SlotCount() const { return GetSlotCountExceptTool() + (_tool->ToolRequired() ? 1 : 0); }
    SlotPtr GetSlotInfo(int index) const;  // null for none
    std::vector<SlotPtr> GetSlots() const;
    SlotPtr CurrentSlot;  // that the player fills; may be null
    void SetCurrentSlotIndex(int index);

    virtual const ItemDataList& Items() const = 0;  // out of which he picks
    virtual int Quantity() const { return 1; }
    virtual void SetQuantity(int) {}
    virtual int CalcMaxQuantity() const = 0;

    void QuickFill();                           // picks for all that is missing; what is dear to the player comes last
    ItemDataList GetSelectedMaterials() const;  // slot by slot, the tool last
    std::set<std::string> GatherOtherSlotsSelectedItemIds(const SlotInfo* except) const;
    ItemPtr GetSafestItem() const;
    float GetAverageMaterialsLevel(int index = 0) const;  // of one unit; 0 without materials

    // The items for one unit. None when there are fewer units, or, with `canFinished`, when something is missing for
    // it.
    std::optional<ItemsBySlot<ItemPtr>> CreateMaterialItemsDictionary(int index, bool canFinished) const;
    std::optional<ItemsBySlot<std::string>> CreateMaterialsDictionary(int index, bool canFinished) const;
    std::string GetToolItemId() const;  // empty for none

    void OnSlotMaterialUpdate() { SlotMaterialUpdated(); }
    virtual int ItemPriorityComparison(const ItemData& a, const ItemData& b) const = 0;  // negative when `a` goes first

protected:
    virtual SlotPtr GetSlotInfoExceptTool(int index) const = 0;
    virtual int GetSlotCountExceptTool() const = 0;
    virtual void SlotItemSelectionUpdated() = 0;  // works out anew how far it is

    void Listen(SlotInfo& slot);
    void OnQuantityChanged();
    bool CanQuickFill(const SlotInfo& slot, const std::set<std::string>& selectedIds) const;

private:
    const std::shared_ptr<RecipeToolInfo> _tool;
    Utils::BipartiteMatching _matching;
};

template <class T>
class SlotContainerOf : public SlotContainer {
public:
    std::vector<std::shared_ptr<T>> Slots;

protected:
    void AddSlot(std::shared_ptr<T> slot) {
        Listen(*slot);
        Slots.push_back(std::move(slot));
    }
    void ClearSlots() {
        for (const auto& slot : Slots)  // somebody may keep it
            slot->ItemListUpdated.Clear();
        Slots.clear();
    }
    SlotPtr GetSlotInfoExceptTool(int index) const override { return Slots[static_cast<std::size_t>(index)]; }
    int GetSlotCountExceptTool() const override { return static_cast<int>(Slots.size()); }
};
