#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

struct InputCommandMessage;

// Turns the flat plants of the world to a camera that developers move around them for pictures.
class ShootingCamController : public engine::Component {
public:
    static inline engine::Vec3 ControlledCamAngle{0};  // pitch and yaw, in degrees

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ShootingCamController)

private:
    void InputRotated(const InputCommandMessage& message);
    void InputCameraReset();
    static void RotateSpriteNaturalsForcely();
};
