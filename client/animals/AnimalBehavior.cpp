/*
 * Finds the model's clip player by searching its children anew at each call, keeping no pointer.
 */
#include "animals/AnimalBehavior.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(AnimalBehavior, engine::Component, FIELDS(UIViewScale), CALLS())

engine::ClipPlayer* AnimalBehavior::Anim() const {
    return Object().GetInChildren<engine::ClipPlayer>(true);
}
