#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "items/TagData.h"
#include "messages/buildings/ArtifactState.h"
#include "messages/items/PropKey.h"
#include "world/ImmovableBase.h"

namespace Building {
class Blueprint;
}

// A building in the world.
class Artifact : public ImmovableBase {
public:
    std::string BlueprintId;
    std::shared_ptr<Building::Blueprint> Blueprint;  // null for an unknown kind
    Messages::ArtifactState ArtifactState;           // as the server told last
    std::vector<Logic::Item::TagData> Tags;
    Point2 Size{1, 1};  // in tiles, from its WorldTile on

    const GaugePtr& Durability() const { return ArtifactState.Durability; }  // null for what does not wear out
    std::string LocalizedName() const;
    const Logic::Item::TagData* GetTag(std::string_view id) const;  // null for none
    Messages::PropKey GetPropKey() const { return {EntityId, WorldTile}; }

    std::string GetName() const override { return LocalizedName(); }

    // A tile begins, or ends, to be one of those that it stands on.
    virtual void OnAttached() {}
    virtual void OnDetached() {}

    // A floor above the water changes how deep a tile is.
    virtual void OverrideDepth(float&, float&, float&, float&, float&) const {}

    REFLECTED_COMPONENT(Artifact)
};
