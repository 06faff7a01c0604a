#pragma once

#include <string>

#include "engine/objects/Component.h"

// On a button for developers that leads to another scene. Players do not see it.
class SceneButton : public engine::Component {
public:
    void OnCreate() override;

    REFLECTED_COMPONENT(SceneButton)

private:
    std::string _scene;
};
