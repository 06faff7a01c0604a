#pragma once

#include <string>

#include "engine/math/Vectors.h"
#include "shared/Region.h"
#include "world/TerrainWater.h"

// The rings around somebody who stands in water. There are two kinds: one for still water, one that goes with the
// current of a river. Its owner calls Process in every frame.
class WaterRipple {
public:
    using Biome = Shared::Region::Biome;
    using WaterDepthLevel = TerrainWater::WaterDepthLevel;

    WaterRipple(std::string particlePath, bool isRiver);

    bool IsPlayable(Biome biome, WaterDepthLevel depthLevel) const;
    void Process(Biome biome, WaterDepthLevel depthLevel, const engine::Vec3& position);
    void Stop();

private:
    void CheckEmit();
    void Update(const engine::Vec3& position) const;

    std::string _particlePath;
    bool _isRiver;
    int _waterParticleId = 0;
};
