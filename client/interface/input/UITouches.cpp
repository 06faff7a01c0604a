/*
 * Overwrites the interface flag of all current touches, not just the dragging one, and can hook
 * this onto an object's drag event.
 */
#include "input/UITouches.h"

#include "engine/ui/TouchHandler.h"
#include "input/InputSystem.h"

namespace UITouches {

void SetCurrentUITouchEvent(bool isOnUi) {
    for (TouchEvent& touch : InputSystem::Instance().Touch().Events())
        touch.IsUITouched = isOnUi;
}

void IgnoreUIDrag(engine::SceneObject*, engine::Vec2) {
    SetCurrentUITouchEvent(false);
}

void LetThrough(engine::SceneObject& object) {
    engine::ui::EventListener::Get(object).Dragged.Add(object, IgnoreUIDrag);
}
}
