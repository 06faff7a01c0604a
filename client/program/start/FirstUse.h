#pragma once

#include "engine/objects/Component.h"
#include "engine/routines/Routine.h"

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
};
