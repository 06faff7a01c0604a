#pragma once

class InteractionObject;

namespace Logic::Interactions {

// Things that react when somebody tends them: a castaway who needs water, a body to identify, a radio to break. The
// server said what the touched one waits for; the player picks it out of his bag and takes his time.
struct ReactingPropInteractions {
    static void AddInteractionHandler();

private:
    static void OnInteractionReactingProp(const InteractionObject& target);
    static void RescueWithCPR(const InteractionObject& target);
};
}
