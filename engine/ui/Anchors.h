#pragma once

#include "engine/objects/Ref.h"
#include "engine/types/Reflected.h"

namespace engine {
class SceneObject;
}

namespace engine::ui {

// What one side of a rectangle is tied to: a place across the target (0 its left or bottom side, 1 the other), and an
// offset from there in units. The target counts as its widget's rectangle, its panel's region or, without either, as
// its position.
struct AnchorSide {
    Ref<SceneObject> Target;
    bool IsToScreen = false;  // the edges of the display take the place of a target
    float Relative = 0;
    int Absolute = 0;

    bool IsSet() const;
    void Set(SceneObject* target, float relative, int absolute);

    REFLECTED
};

// In documents: { "to": "@parent", "left": 40, "right": -40, "top": [0.5, -10] }. A number is the offset from the same
// side of `to`, a pair is [fraction, offset]; sides that are left out stay free. "to": "screen" means the display.
struct Anchors {
    AnchorSide Left, Bottom, Right, Top;

    REFLECTED
};

enum class AnchorMode {
    OnEnable,    // when the object becomes active, and whenever code asks
    EveryFrame,  // also follows a target that moves
};
REFLECTED_ENUM(AnchorMode)
}
