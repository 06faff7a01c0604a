#pragma once

namespace engine {

class SceneObject;

// A copy of an object with all below it, beside `parent`'s children. It takes the current values of all listed fields;
// references inside the tree point to the copies, others stay as they are.
SceneObject& Clone(const SceneObject& original, SceneObject* parent = nullptr);
}
