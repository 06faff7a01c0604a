/*
 * Passes what happens to a natural object on to the animal body among its children: the body is
 * shown dead, and takes over the entity id.
 */
#include "creatures/AnimalNaturalObject.h"

#include "creatures/AnimalBehavior.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(AnimalNaturalObject, NaturalPrefabObject, FIELDS(), CALLS())

AnimalBehavior* AnimalNaturalObject::Body() const {
    return Object().GetInChildren<AnimalBehavior>(true);
}

void AnimalNaturalObject::OnSetEntity() {
    if (AnimalBehavior* body = Body())
        body->SetAsDead();
}

void AnimalNaturalObject::OnUpdateEntityId() {
    if (AnimalBehavior* body = Body())
        body->EntityId = EntityId;
}
