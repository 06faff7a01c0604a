/*
 * Works out what a water depth means for movement: a level, a speed factor, a height and whether
 * one can pass. These answers depend only on the arguments and the shared Rules, which hold the
 * defaults until a component's OnCreate copies its settings over them. GetDepth blends the corner
 * depths of a tile into a single depth of the kind the other methods take.
 */
#include "world/TerrainWater.h"

#include <algorithm>

#include <glm/common.hpp>

#include "engine/objects/ReflectComponent.h"

REFLECT_MEMBER_ENUM(TerrainWater, WaterDepthLevel, Land, Foot, Waist, Swim, Deep)
REFLECT(WaterRules, WaterDepthScale, LakeMaxDepth, RiverDepthCurve, RiverSpeed, LandDepthThreshold, WaterFootDepth,
        WaterWalkingDepth, SwimmingDepth, DeepWaterDepth, WaterWalkingRelativeSpeed, SwimmingRelativeSpeed,
        WalkingHeight, SwimmingHeight)
REFLECT_COMPONENT(TerrainWater, engine::Component, FIELDS(_settings), CALLS())

TerrainWater::WaterDepthLevel TerrainWater::GetWaterDepthLevel(float depth) {
    if (depth <= Rules.WaterFootDepth)
        return WaterDepthLevel::Land;
    if (depth <= Rules.WaterWalkingDepth)
        return WaterDepthLevel::Foot;
    if (depth <= Rules.SwimmingDepth)
        return WaterDepthLevel::Waist;
    return depth <= Rules.DeepWaterDepth ? WaterDepthLevel::Swim : WaterDepthLevel::Deep;
}

bool TerrainWater::IsMovableDepth(float depth, float swimmableDepthRatio) {
    // By default a ratio of 0 stops at 0.7, 1 at 0.9999 and 0.5 halfway, at 0.84995; ratios
    // outside 0 to 1 are clamped.
    return depth <= glm::mix(Rules.SwimmingDepth, Rules.DeepWaterDepth, std::clamp(swimmableDepthRatio, 0.0f, 1.0f));
}

namespace {
float Share(float value, float from, float to) {
    return (value - from) / (to - from);
}
}

float TerrainWater::GetRelativeSpeed(float depth) {
    if (depth <= Rules.LandDepthThreshold || depth <= Rules.WaterWalkingDepth)
        return 1;
    if (depth <= Rules.SwimmingDepth)
        return glm::mix(1.0f, Rules.WaterWalkingRelativeSpeed,
                        Share(depth, Rules.LandDepthThreshold, Rules.SwimmingDepth));
    return Rules.SwimmingRelativeSpeed;
}

float TerrainWater::GetWorldHeight(float depth) {
    // Negative depths rise above the water: -0.1 gives 20, while 0 up to the threshold gives 0.
    if (depth <= Rules.LandDepthThreshold)
        return std::max(0.0f, -200 * depth);
    if (depth <= Rules.WaterWalkingDepth)
        return Share(depth, Rules.LandDepthThreshold, Rules.WaterWalkingDepth) * Rules.WalkingHeight;
    if (depth <= Rules.SwimmingDepth)
        return glm::mix(Rules.WalkingHeight, Rules.SwimmingHeight,
                        Share(depth, Rules.WaterWalkingDepth, Rules.SwimmingDepth));
    return Rules.SwimmingHeight;
}

float TerrainWater::GetDepth(float offsetX, float offsetY, float depth00, float depth10, float depth01, float depth11) {
    const float x = std::clamp(offsetX, 0.0f, 1.0f);
    const float y = std::clamp(offsetY, 0.0f, 1.0f);
    // Blends along y on both x edges, then between them: with 0 at x 0 and 1 at x 1, an offset of
    // 0.25 gives 0.25.
    return glm::mix(glm::mix(depth00, depth01, y), glm::mix(depth10, depth11, y), x);
}
