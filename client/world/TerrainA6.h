#pragma once

#include "engine/math/Vectors.h"

// The ground around the player. The scene's origin lies where the player appeared, so that coordinates in the scene
// stay small and exact; until then scene and world positions are the same.
class TerrainA6 {
public:
    static void SetCorrectionPostion(const engine::Vec2& worldXZ) { _correctionPosition = {worldXZ.x, 0, worldXZ.y}; }

    static engine::Vec3 WorldPositionToClientPosition(const engine::Vec3& world) { return world - _correctionPosition; }
    static engine::Vec3 ClientPositionToWorldPosition(const engine::Vec3& client) {
        return client + _correctionPosition;
    }

private:
    static inline engine::Vec3 _correctionPosition{0, 0, 0};
};
