#pragma once

#include "engine/objects/Component.h"

// For scenes that others make: makes its object smaller on screens that are narrower than it was drawn for.
class ScaleConstraint : public engine::Component {
public:
    void OnEnable() override;

    REFLECTED_COMPONENT(ScaleConstraint)

private:
    float _ratio = 0.5625f;  // width to height of the narrowest screen where it keeps its size
};
