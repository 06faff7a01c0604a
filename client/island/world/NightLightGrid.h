#pragma once

#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

class NightLight;

// All lights that are on, and the one that shines on a place.
class NightLightGrid : public KSingleton<NightLightGrid> {
public:
    engine::Ref<engine::SceneObject> LightMaskPrefab;  // the patch of light, a tile wide at scale 200

    void AddNightLight(NightLight& light) { _nightLights.push_back(&light); }
    void RemoveNightLight(const NightLight& light) { std::erase(_nightLights, &light); }

    const NightLight* GetNearestLight(const engine::Vec3& position) const;
    float GetRotationDegree(const engine::Vec3& position) const;  // of the light that falls there, in radians

    void OnLateFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(NightLightGrid)

private:
    void LightThings() const;  // what doesn't walk about is lit by the lights nearest to the middle of the picture

    std::vector<const NightLight*> _nightLights;  // they leave before they go
};
