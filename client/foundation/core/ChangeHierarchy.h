#pragma once

#include <string>

#include "engine/objects/SceneObject.h"

// For scenes that others make: moves its children under another object as soon as it exists. So a scene lists
// things here that go with a bone.
class ChangeHierarchy : public engine::Component {
public:
    void OnCreate() override;

    REFLECTED_COMPONENT(ChangeHierarchy)

private:
    engine::Ref<engine::SceneObject> _rootObject;
    std::string _mainDummyName = "MainDummy";  // somewhere below the root
};
