#pragma once

#include <memory>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {
class Material;
}

// Lets the shade of a cloud drift over the land around the player, one after the other.
class CloudUpdater : public engine::Component {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CloudUpdater)

private:
    engine::Routine CoProcessCloud();
    engine::Routine CoFlowFading(bool appear);
    void PlaceCloud();
    void MoveCloud();

    engine::Ref<engine::SceneObject> _cloud;
    float _appearPeriod = 10;  // seconds between two clouds
    float _runTime = 30;       // seconds that one is fully there
    float _speed = 100;
    float _fadeSpeed = 0.3f;  // a second
    std::shared_ptr<engine::Material> _material;
    engine::Vec3 _flowDir{1, 0, 0};
    float _initialScale = 1;
};
