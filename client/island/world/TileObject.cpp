/*
 * Keeps what occupies one tile and sees to it that things leave properly. Buildings hear of coming
 * and going through SetArtifact, natural objects of their removal through RemoveNatural, and
 * landmarks return to their pool. Reset does all of this and forgets the grass too.
 */
#include "world/TileObject.h"

#include "world/NaturalObject.h"
#include "world/StaticObjectPool.h"

ImmovableBase* TileObject::Artifact() const {
    return _artifact;
}

NaturalObject* TileObject::NaturalObject() const {
    return _naturalObject;
}

void TileObject::SetArtifact(ImmovableBase* artifact) {
    ImmovableBase* before = _artifact;
    // Without this, setting the same building again would attach it and then detach it.
    if (artifact == before)
        return;
    _artifact = artifact;
    if (artifact)
        artifact->OnAttached();
    if (before)
        before->OnDetached();
}

void TileObject::SetNaturalObject(::NaturalObject* natural) {
    _naturalObject = natural;
}

void TileObject::SetLandmarkObject(engine::SceneObject* landmark, std::string poolName) {
    _landmarkObject = landmark;
    _landmarkPoolName = std::move(poolName);
}

ImmovableBase* TileObject::GetImmovable() const {
    // A natural object takes precedence over a building on the same tile.
    if (::NaturalObject* natural = _naturalObject)
        return natural;
    return Artifact();
}

void TileObject::RemoveNatural(bool fastRemove) {
    if (::NaturalObject* natural = _naturalObject)
        natural->OnRemoved(fastRemove);
    _naturalObject = nullptr;
}

void TileObject::RemoveImmovable(bool fastRemove) {
    RemoveNatural(fastRemove);
    SetArtifact(nullptr);
    IsIndoor = false;
}

void TileObject::RemoveLandmark() {
    if (engine::SceneObject* landmark = _landmarkObject)
        StaticObjectPool::Instance()->ReturnObject(_landmarkPoolName, *landmark);
    // The name is cleared along with the object, as it only serves to return that one.
    SetLandmarkObject(nullptr, {});
}

void TileObject::Reset() {
    RemoveImmovable(true);
    RemoveLandmark();
    _grassSprite = nullptr;
    IsGrassRemoved = false;
}

void TileObject::OverrideDepth(float& floor, float& d00, float& d10, float& d01, float& d11) const {
    // Without a building the corner depths stay as they came; only the floor is set.
    if (const ImmovableBase* artifact = _artifact)
        artifact->OverrideDepth(floor, d00, d10, d01, d11);
    else
        floor = 0;
}
