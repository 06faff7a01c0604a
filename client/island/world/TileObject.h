#pragma once

#include <string>

#include "engine/objects/Ref.h"

namespace engine {
class SceneObject;
}
class ImmovableBase;
class KSprite;
class NaturalObject;

// What stands on a tile: at most one natural object and one building, besides grass and a landmark.
class TileObject {
public:
    bool IsIndoor = false;  // inside a building that can be entered
    bool IsGrassRemoved = false;

    ImmovableBase* Artifact() const;  // buildings ask for more with Artifact::On(tile)
    ::NaturalObject* NaturalObject() const;
    KSprite* GrassSprite() const { return _grassSprite; }
    engine::SceneObject* LandmarkObject() const { return _landmarkObject; }

    void SetArtifact(ImmovableBase* artifact);  // the new one hears of it first, then the old one
    void SetNaturalObject(::NaturalObject* natural);
    void SetGrassSprite(KSprite* sprite) { _grassSprite = sprite; }
    void SetLandmarkObject(engine::SceneObject* landmark, std::string poolName);

    ImmovableBase* GetImmovable() const;
    bool IsEmpty() const { return !GetImmovable(); }

    void RemoveNatural(bool fastRemove);
    void RemoveImmovable(bool fastRemove);
    void RemoveLandmark();  // back to its pool
    void Reset();

    // Lets a building lift the tile out of the water: its floor, and how deep its corners lie.
    void OverrideDepth(float& floor, float& d00, float& d10, float& d01, float& d11) const;

private:
    engine::Ref<ImmovableBase> _artifact;
    engine::Ref<::NaturalObject> _naturalObject;
    KSprite* _grassSprite = nullptr;  // of the chunk's own pool
    engine::Ref<engine::SceneObject> _landmarkObject;
    std::string _landmarkPoolName;
};
