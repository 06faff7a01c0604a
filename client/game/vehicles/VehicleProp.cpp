/*
 * Finds the building above a ridden prop and lends its entity id to the prop.
 */
#include "vehicles/VehicleProp.h"

#include "buildings/Artifact.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(VehicleProp, VehicleBase, FIELDS(), CALLS())

Artifact* VehicleProp::GetArtifact() const {
    // The optional also remembers a search that found nothing.
    if (!_artifact)
        _artifact = Object().GetInParent<Artifact>();
    return *_artifact;
}

std::string VehicleProp::EntityId() const {
    const Artifact* building = GetArtifact();
    return building ? building->EntityId : std::string();
}
