#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class Camera;
class RenderTexture;
}

// Sits beside a camera that draws after the world's. The world is drawn into a texture of the screen's size, where it
// can be graded, blurred and captured; this puts it on the screen just before its own camera draws.
class BlitScreen : public engine::Component {
public:
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(BlitScreen)

private:
    engine::Ref<engine::Camera> _mainCamera;
    std::shared_ptr<engine::RenderTexture> _renderTexture;
};
