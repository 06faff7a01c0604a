#pragma once

#include "buildings/Blueprint.h"
#include "engine/objects/Ref.h"
#include "items/SlotContainer.h"
#include "player/EntityRef.h"

class Artifact;
namespace Logic::Item {
class Inventory;
}
namespace Messages {
struct BuildEstimation;
struct Item;
}

// A slot of a building site, with what lies in it already.
class BuildSlotInfo : public SlotInfo {
public:
    BuildSlotInfo(SlotContainer& parent, std::shared_ptr<const Building::BlueprintSlot> slot, int index,
                  int countModifier)
        : SlotInfo(parent, index, slot->Name), _slot(std::move(slot)), _countModifier(countModifier) {}

    void SetPrevMaterials(const std::vector<Messages::Item>& items);
    void SetPrevAssignedItemsDummyCount(int count);  // of items that are known by their number alone

    std::string Id() const override { return _slot->Id; }
    const OrTagFilter& RequiredTags() const override { return _slot->AllowedTags; }
    const OrTagFilter& RequiredMaterials() const override { return _slot->AllowedMaterials; }
    const std::vector<Yaml::SlotSourceInfo>& SlotSourceInfo() const override { return _slot->SlotSourceInfos; }
    int Count() const override { return _slot->Count * _countModifier; }
    int RequiredLevel() const override { return _slot->RequiredLevel; }
    bool IsSuitableItem(const ItemData& item, bool ignoreSubReason) const override {
        return _slot->IsSuitableItem(item, ignoreSubReason);
    }
    const ItemDataList& PreviouslyAssignedItems() const override { return _previouslyAssignedItems; }
    int PreviouslyAssignedItemsCount() const override {
        return _previouslyAssignedDummyCount + static_cast<int>(_previouslyAssignedItems.size());
    }

private:
    std::shared_ptr<const Building::BlueprintSlot> _slot;
    int _countModifier;  // by the size of the building
    ItemDataList _previouslyAssignedItems;
    int _previouslyAssignedDummyCount = 0;
};

// The site that the player works on: what he puts in, until it can be built.
class BuildSlotContainer : public SlotContainerOf<BuildSlotInfo> {
public:
    enum class BuildState {
        CanQuickFill,
        MaterialsNotReady,
        ReadyToPutMaterials,
        ReadyToPutMaterialsAndBuild,
        ReadyToBuild,
    };

    BuildState State = BuildState::MaterialsNotReady;
    EntityRef<::Artifact> Artifact;  // the site; null for none

    void Set(::Artifact& artifact, const Logic::Item::Inventory& inventory);
    Building::BlueprintPtr Blueprint() const;
    void SetPrevMaterial(const engine::OrderedMap<std::string, std::vector<Messages::Item>>& materials);  // by slot
    void SetPrevAssignedItemsDummyCount(const engine::OrderedMap<std::string, int>& counts);
    void SelectFirstIncompletedSlot() { CurrentSlot = GetFirstIncompletedSlot(); }

    bool ReadyToRequestEstimation() const;
    void GetEstimation(std::function<void(const Messages::BuildEstimation*)> onResult) const;  // null for a failure

    const ItemDataList& Items() const override;
    int CalcMaxQuantity() const override { return 0; }
    int ItemPriorityComparison(const ItemData& a, const ItemData& b) const override;

protected:
    void SlotItemSelectionUpdated() override { State = GetReadyState(); }

private:
    BuildState GetReadyState() const;
    SlotPtr GetFirstIncompletedSlot() const;  // the first one when all are full

    const Logic::Item::Inventory* _inventory = nullptr;
};
