#pragma once

#include "core/KSingleton.h"

// Decides where the main camera looks and how close it is.
class CameraController : public KSingleton<CameraController> {
public:
    void OnLateFrame() override;

    REFLECTED_COMPONENT(CameraController)
};
