#pragma once

#include <memory>
#include <vector>

#include "core/SimpleTimer.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "render/particles/ParticleType.h"
#include "shared/Region.h"

namespace engine {
class Material;
class Renderer;
}

// Lets a character look as if he stood where he stands: the ground throws its colour on him, lamps light him from their
// side, and he gets wet.
class AmbientLighting : public engine::Component {
public:
    float Wetness = 0;  // from 0 to 1

    // After his meshes have changed; he notices it by himself a little later. Only materials that know light count.
    void SetupMaterials(const std::vector<engine::Renderer*>& renderers);
    const engine::Color& CurAmbientColor() const { return _curAmbientColor; }

    void OnFrame() override;

    REFLECTED_COMPONENT(AmbientLighting)

private:
    void RefreshMaterials();
    void UpdateAmbientColor(const engine::Vec3& position);
    void UpdateWetness();
    void UpdateRotation(const engine::Vec3& position);
    void SetAmbientColorToMaterials() const;
    void SetRotationToMaterials() const;
    void SetWetnessToMaterials() const;

    float _maxWetness = 1;
    float _wetParticleOnThreashold = 0.5f;
    ParticleType _wetParticleType;
    std::vector<std::shared_ptr<engine::Material>> _materialList;
    SimpleTimer _materialTimer{0};
    float _prevWetness = 0;
    int _wetParticleId = 0;
    engine::Color _curAmbientColor{0, 0, 0, 0};
    engine::Color _prevAmbientColor{0, 0, 0, 0};
    engine::Color _targetAmbientColor{0, 0, 0, 0};
    float _colorTransitionRatio = 1;
    Shared::Region::Biome _curBiome = Shared::Region::Biome::Invalid;
    float _curRotation = 0;  // of the nearest lamp's light, in radians
};
