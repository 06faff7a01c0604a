#pragma once

#include "engine/objects/Component.h"
#include "engine/objects/Ref.h"

namespace engine {
class Trail;
}

// For scenes that others make: follows the finger, or the mouse while it is held, and leaves a trail behind.
class MouseFollower : public engine::Component {
public:
    void OnFrame() override;

    REFLECTED_COMPONENT(MouseFollower)

private:
    engine::Ref<engine::Trail> Trail;
};
