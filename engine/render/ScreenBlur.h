#pragma once

#include "engine/objects/Component.h"

namespace engine {

class Camera;

// Sits beside a camera. While it is enabled, it blurs all that the camera's target shows, as soon as the camera has
// drawn; cameras that draw later stay sharp.
class ScreenBlur : public Component {
public:
    int Rounds = 2;    // more of them make it softer
    float Spread = 1;  // how far the first round reaches, in pixels of a picture a quarter as wide and high

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ScreenBlur)

private:
    void Blur(Camera& camera) const;
};
}
