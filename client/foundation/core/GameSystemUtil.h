#pragma once

#include <string>

namespace engine {
class SceneObject;
class Transform;
}

// The root object of all game systems.
class GameSystemUtil {
public:
    static engine::Transform& Transform();

    // An object below the root, called by the last part of `typeName`.
    static engine::SceneObject& MakeObject(const std::string& typeName);

    // Lets all systems go that there are.
    static void DestroyAll();
};
