#pragma once

#include <optional>
#include <string>

#include "player/riding/VehicleBase.h"

class Artifact;

// A thing that players ride. It may belong to a building.
class VehicleProp : public VehicleBase {
public:
    Artifact* GetArtifact() const;  // null for one that stands alone
    std::string EntityId() const override;
    virtual bool IsInteractionMenuVisible() const = 0;  // it can be touched now

    REFLECTED_COMPONENT(VehicleProp)

private:
    mutable std::optional<engine::Ref<Artifact>> _artifact;  // once it was looked for
};
