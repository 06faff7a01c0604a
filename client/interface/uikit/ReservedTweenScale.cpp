/*
 * Ends the pulse: it plays forward, returns to the beginning and only then turns the tween off.
 */
#include "uikit/ReservedTweenScale.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ReservedTweenScale, engine::ui::TweenScale, FIELDS(), CALLS(Stop))

void ReservedTweenScale::Stop() {
    PlayForward();
    ResetToBeginning();
    SetEnabled(false);
}
