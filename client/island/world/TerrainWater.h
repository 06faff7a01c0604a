#pragma once

#include "engine/math/Curve.h"
#include "engine/objects/Component.h"

// When those in the water wade, swim and drown, and how it slows them down. Depths go from 0, dry land, to 1; heights
// are world units.
struct WaterRules {
    float WaterDepthScale = 150;
    float LakeMaxDepth = 0.7f;  // lakes are so much shallower than the sea
    engine::Curve RiverDepthCurve{{0, 0, 0, 1}, {1, 1, 1, 0}};
    float RiverSpeed = 100;  // how strongly the current carries players along
    float LandDepthThreshold = 0.4f;
    float WaterFootDepth = 0.4f;  // the deepest of each level
    float WaterWalkingDepth = 0.75f;
    float SwimmingDepth = 0.7f;
    float DeepWaterDepth = 0.9999f;
    float WaterWalkingRelativeSpeed = 0.6f;
    float SwimmingRelativeSpeed = 0.5f;
    float WalkingHeight = -70;  // how far bodies sink in
    float SwimmingHeight = -125;
    REFLECTED
};

// What depth means for whoever is in the water. The main scene may set other rules.
class TerrainWater : public engine::Component {
public:
    enum class WaterDepthLevel { Land, Foot, Waist, Swim, Deep };
    REFLECTED_MEMBER_ENUM(WaterDepthLevel)

    static inline WaterRules Rules;

    static WaterDepthLevel GetWaterDepthLevel(float depth);
    // The ratio says how much of the deep water somebody can swim.
    static bool IsMovableDepth(float depth, float swimmableDepthRatio);
    static float GetRelativeSpeed(float depth);
    static float GetWorldHeight(float depth);
    // Between the corners of a tile; the first digit counts along x, like the first offset.
    static float GetDepth(float offsetX, float offsetY, float depth00, float depth10, float depth01, float depth11);

    void OnCreate() override { Rules = _settings; }

    REFLECTED_COMPONENT(TerrainWater)

private:
    WaterRules _settings;
};
