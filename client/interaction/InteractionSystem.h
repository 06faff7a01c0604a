#pragma once

#include <functional>
#include <map>
#include <memory>

#include "core/GameSystem.h"
#include "shared/System.h"

class InteractionObject;

// What a touched thing offers, and the verb that the player picks.
class InteractionSystem : public GameSystem<InteractionSystem> {
public:
    using Interaction = Shared::System::Interaction;
    using Handler = std::function<void(const InteractionObject&)>;

    std::shared_ptr<InteractionObject> Target;  // null while the player does nothing with anything

    // What a verb does once the player is near enough; it takes the place of the one before.
    void AddInteractionHandler(Interaction verb, Handler handler) { _handlers[verb] = std::move(handler); }

private:
    std::map<Interaction, Handler> _handlers;
};
