#pragma once

#include "engine/math/Vectors.h"

namespace engine {
class SceneObject;
}

// A drag that begins on something that lies over the world, such as a name, may still move the player or the view.
namespace UITouches {

// Whether the touches of this moment belong to the interface.
void SetCurrentUITouchEvent(bool isOnUi);

// Gives them to the world; for EventListener::Dragged.
void IgnoreUIDrag(engine::SceneObject* touched, engine::Vec2 delta);

// The same for whatever is dragged on that object.
void LetThrough(engine::SceneObject& object);
}
