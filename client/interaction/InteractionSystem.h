#pragma once

#include <memory>

#include "core/GameSystem.h"

class InteractionObject;

// What a touched thing offers, and the verb that the player picks.
class InteractionSystem : public GameSystem<InteractionSystem> {
public:
    std::shared_ptr<InteractionObject> Target;  // null while the player does nothing with anything
};
