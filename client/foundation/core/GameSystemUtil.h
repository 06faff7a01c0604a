#pragma once

#include <string>

namespace engine {
class SceneObject;
class Transform;
}

// The root object of all game systems, and the set of those that are made at once.
class GameSystemUtil {
public:
    static engine::Transform& Transform();

    // An object below the root, called by the last part of `typeName`.
    static engine::SceneObject& MakeObject(const std::string& typeName);

    // Makes the systems that must exist from the start, in their fixed order, and before that, if asked, lets all old
    // ones go.
    static void InstantiateGameSystem(bool deleteOld);
};
