#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/Ray.h"
#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

namespace engine {
class Camera;
}

namespace engine::ui {

// Sits beside a camera whose picture can be touched. Higher cameras are asked first.
class UiCamera : public Component {
public:
    float TouchRange = 0;  // how far touches reach from it; 0 for all that it sees

    Camera* Eye() const;
    float Depth() const;
    std::uint32_t LayerMask() const;
    Rect PixelRect() const;  // where it draws, in pixels
    engine::Ray Ray(Vec2 pixels) const;
    float Reach() const;

    static UiCamera* ForLayer(int layer);    // the topmost that shows it
    static std::vector<UiCamera*> Active();  // the topmost first

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(UiCamera)
};
}
