#pragma once

#include <optional>

#include "engine/math/Vectors.h"

namespace engine {
class SceneObject;
}

namespace UI::Alarm {

// News over a full screen stands in the middle of its title bar, where it hides neither rows nor buttons; when it would
// hide the title or what stands beside that, below the bar and its tabs. The middle on the screen for something of that
// size, which `object` holds; none over the world.
std::optional<engine::Vec2> FindTitleBarPlace(const engine::SceneObject& object, engine::Vec2 size);
// The same beside the object's own place.
std::optional<float> FindTitleBarHeight(const engine::SceneObject& object, engine::Vec2 size);
}
