#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/routines/Routine.h"

namespace engine {
class Model;
}

// Reads the pictures of items and faces on other threads while the curtain hides the world, and hands them to the
// device together with the shaders that the island and its screens draw with; else the first of each would hold up the
// game.
class FirstUse : public engine::Component {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(FirstUse)

private:
    engine::Routine ReadAhead();
    engine::Routine MakePrograms();

    // Of man and woman: whoever appears needs one, but no one who is dressed keeps it.
    std::vector<std::shared_ptr<engine::Model>> _people;
};
