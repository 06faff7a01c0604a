#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class Camera;
class Material;
}

// Drops on the lens of the world's camera, as long as its object is shown. They bend what is seen behind them.
class WetLens : public engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(WetLens)

private:
    std::shared_ptr<engine::Material> _material;
    engine::Ref<engine::Camera> _camera;
};
