#pragma once

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"

namespace engine::ui {

// What a component hears of touches on its object's HitBox:
//
//   class Row : public Component, public ui::TouchHandler {
//       void OnClick() override { ... }
//
// Press, drag and release go to the object that was pressed, wherever the finger is by then.
class TouchHandler {
public:
    virtual void OnPress(bool /*isDown*/) {}
    virtual void OnClick() {}  // released on the object, without a drag or a long press
    virtual void OnDoubleClick() {}
    virtual void OnDrag(Vec2 /*delta*/) {}                // units of the interface
    virtual void OnDragOver(SceneObject* /*dragged*/) {}  // something else is dragged onto this object
    virtual void OnLongPress() {}
    virtual void OnHover(bool /*isOver*/) {}       // by the mouse
    virtual void OnSelect(bool /*isSelected*/) {}  // it was pressed last
    virtual void OnScroll(float /*steps*/) {}      // the mouse wheel, away from the hand

protected:
    ~TouchHandler() = default;
};

// The same as signals, for listeners elsewhere. Each gives the touched object first.
class EventListener : public Component, public TouchHandler {
public:
    static EventListener& Get(SceneObject& object) { return object.GetOrAdd<EventListener>(); }

    Signal<SceneObject*, bool> Pressed;
    Signal<SceneObject*> Clicked;
    Signal<SceneObject*> DoubleClicked;
    Signal<SceneObject*, Vec2> Dragged;
    Signal<SceneObject*, SceneObject*> DraggedOver;
    Signal<SceneObject*> LongPressed;
    Signal<SceneObject*, bool> Hovered;
    Signal<SceneObject*, bool> Selected;

    void OnPress(bool isDown) override { Pressed(&Object(), isDown); }
    void OnClick() override { Clicked(&Object()); }
    void OnDoubleClick() override { DoubleClicked(&Object()); }
    void OnDrag(Vec2 delta) override { Dragged(&Object(), delta); }
    void OnDragOver(SceneObject* dragged) override { DraggedOver(&Object(), dragged); }
    void OnLongPress() override { LongPressed(&Object()); }
    void OnHover(bool isOver) override { Hovered(&Object(), isOver); }
    void OnSelect(bool isSelected) override { Selected(&Object(), isSelected); }

    REFLECTED_COMPONENT(EventListener)
};
}
