#pragma once

#include "engine/objects/Component.h"

// Before the title: Android asks the player whether the game may read its downloads. Without that it can't be played.
class PermissionChecker : public engine::Component {
public:
    void OnCreate() override;

    REFLECTED_COMPONENT(PermissionChecker)
};
