#pragma once

#include <string>

#include "engine/objects/SceneObject.h"

// Moves its children under another object as soon as it exists: things that a scene lists here, but that go with a
// bone.
class ChangeHierarchy : public engine::Component {
public:
    void OnCreate() override;

    REFLECTED_COMPONENT(ChangeHierarchy)

private:
    engine::Ref<engine::SceneObject> _rootObject;
    std::string _mainDummyName = "MainDummy";  // somewhere below the root
};
