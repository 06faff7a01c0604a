#pragma once

#include <optional>

namespace engine {
class SceneObject;
}

namespace UI::Alarm {

// News over a full screen keeps to its title bar, where it hides neither rows nor buttons: the height, beside the
// object's own place, at which something so high stands there. None over the world.
std::optional<float> FindTitleBarPlace(const engine::SceneObject& object, int height);
bool IsTitleBarFree();  // its middle
}
