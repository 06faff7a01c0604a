#pragma once

#include <optional>

#include "engine/objects/Ref.h"

namespace engine {
class Component;
class SceneObject;
}

// Something at the right edge of the screen that gives way to the column of to-dos while that is shown.
class BesideToDos {
public:
    void Follow(engine::Component& owner, engine::SceneObject& thing);
    void OnScreenResized() { _home.reset(); }  // the thing is at the edge again

private:
    void MoveAside(float hidden);  // the column: 0 while it is shown, 1 when it is gone

    engine::Ref<engine::SceneObject> _thing;
    std::optional<float> _home;
};
