#pragma once

#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

class NaturalSpriteObject;

// Keeps the player in view: rocks between the camera and a place that was pushed in this frame turn half transparent.
class OccluderVisibleManager : public KSingleton<OccluderVisibleManager> {
public:
    void PushRayCastPosition(const engine::Vec3& position) { _rayCastPositions.push_back(position); }
    bool IsOccluded() const { return _isOccluded; }  // whether a building hid the place that was pushed last

    void OnLateFrame() override;

    REFLECTED_COMPONENT(OccluderVisibleManager)

private:
    using Sprite = engine::Ref<NaturalSpriteObject>;

    void CheckOccluded(const engine::Vec3& position);
    void ProcessTransparency();

    std::vector<engine::Vec3> _rayCastPositions;
    std::vector<Sprite> _becomeInvisibles;  // in the way now
    std::vector<Sprite> _becomeVisibles;    // not any more
    bool _isOccluded = false;
};
