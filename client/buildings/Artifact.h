#pragma once

#include "world/ImmovableBase.h"

// A building in the world.
class Artifact : public ImmovableBase {
public:
    // A tile begins, or ends, to be one of those that it stands on.
    virtual void OnAttached() {}
    virtual void OnDetached() {}

    // A floor above the water changes how deep a tile is.
    virtual void OverrideDepth(float&, float&, float&, float&, float&) const {}

    REFLECTED_COMPONENT(Artifact)
};
