#pragma once

#include <vector>

#include "engine/math/Vectors.h"
#include "engine/types/Reflected.h"

// A swing that was recorded beside the character that made it.
struct TrailData {
    std::vector<float> Times;
    std::vector<float> BasePoints;     // x, y, z of each sample
    std::vector<float> BaseRotations;  // x, y, z, w

    static engine::Vec3 GetBasePosition(const engine::Vec3& bakedPosition, const engine::Quat& centerRotation,
                                        const engine::Vec3& centerPosition) {
        return centerRotation * bakedPosition + engine::Vec3(centerPosition.x, 0, centerPosition.z);
    }
    static engine::Vec3 GetTipPosition(const engine::Vec3& basePosition, const engine::Quat& centerRotation,
                                       const engine::Quat& bakedRotation, const engine::Vec3& tipLocalPosition) {
        return basePosition + centerRotation * bakedRotation * tipLocalPosition;
    }
    REFLECTED
};
