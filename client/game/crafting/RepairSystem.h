#pragma once

#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "items/ItemData.h"
#include "player/EntityRef.h"

class Artifact;

// Repairs a thing of the player's, or a building. He pays with repair kits or with gems.
class RepairSystem : public GameSystem<RepairSystem> {
public:
    enum class Type { Invalid, Item, Artifact };
    using ItemPtr = Logic::Item::ItemPtr;

    engine::Signal<float> RepairItemSucceeded;  // it takes so many seconds
    engine::Signal<float> RepairArtifactSucceeded;
    engine::Signal<> RepairItemFailed;
    engine::Signal<> RepairArtifactFailed;

    void SetTargetItem(ItemPtr item);
    void SetTargetArtifact(::Artifact* artifact);
    Type TargetType() const { return _targetType; }
    const ItemPtr& TargetItem() const { return _targetItem; }
    ::Artifact* TargetArtifact() const;
    GaugePtr Durability() const;  // null for none

    void SendRepairMessage(const std::vector<std::string>& repairKitItemIds);  // without kits, he pays with gems
    bool RepairByWarpGem() const { return _repairByWarpGem; }                  // the last time

private:
    Type _targetType = Type::Invalid;
    ItemPtr _targetItem;
    EntityRef<::Artifact> _targetArtifact;
    bool _repairByWarpGem = false;
};
