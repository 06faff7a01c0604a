#pragma once

#include <optional>

#include "engine/math/Vectors.h"

namespace engine {
class SceneObject;
}

namespace UI::Alarm {

// News over a full screen stands in its title bar, as near to the middle as the title and what stands beside that
// allow: there it hides neither rows nor buttons. The middle on the screen for something of that size, which `object`
// holds; none where there is no room.
std::optional<engine::Vec2> FindTitleBarPlace(const engine::SceneObject& object, engine::Vec2 size);
// The same for what can't wait and stays in the middle, beside the object's own place: without room, it stands below
// the bar and its tabs. None over the world.
std::optional<float> FindTitleBarHeight(const engine::SceneObject& object, engine::Vec2 size);
}
