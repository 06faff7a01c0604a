#pragma once

#include "engine/objects/Component.h"

namespace engine {
class ClipPlayer;
}

// Sits on the model of an animal.
class AnimalBehavior : public engine::Component {
public:
    float UIViewScale = 1;  // how large it is shown in the interface, beside the size that fills its frame

    engine::ClipPlayer* Anim() const;  // null for a model without motions

    REFLECTED_COMPONENT(AnimalBehavior)
};
