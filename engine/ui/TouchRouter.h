#pragma once

#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Ray.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"

namespace engine {
class SceneObject;
class Transform;
struct FrameInput;
}

namespace engine::ui {

class HitBox;
class TextInput;
class UiCamera;

// One finger, or the mouse with its left button. The record stays the same from press to release.
struct Touch {
    static constexpr int Mouse = -1;
    int Id = Mouse;

    Vec2 Position{0};  // pixels from the lower left of the screen
    Vec2 LastPosition{0};
    Vec2 Delta{0};
    Ref<SceneObject> Current;  // under the finger
    Ref<SceneObject> Last;     // the same in the frame before
    Ref<SceneObject> Pressed;  // where it went down, until it goes up
    bool IsDown = false;

    // For the router.
    Vec2 Travelled{0};  // since it went down
    double PressedSince = 0;
    bool IsDragging = false;
    bool WasLong = false;
    Ref<SceneObject> Over;     // heard last that something is dragged over it
    Ref<SceneObject> Hovered;  // heard last that the mouse is on it
    Ref<SceneObject> ClickedLast;
    double ClickedLastAt = 0;
};

// Finds what lies under each touch and tells it: see TouchHandler.
class TouchRouter {
public:
    // The touch being delivered now, and how it is seen.
    static Touch* CurrentTouch;
    static UiCamera* CurrentCamera;
    static Ray CurrentRay;
    static Vec2 LastPosition;  // pixels

    // The object of the last press. Setting none also ends text input.
    static SceneObject* SelectedObject();
    static void SetSelectedObject(SceneObject* object);
    static TextInput* FocusedInput();

    static bool IsOverUi(Vec2 pixels);
    static std::vector<UiCamera*> Cameras();  // the topmost first
    static Vec2 ScreenToLocal(Vec2 pixels, const Transform& place);

    // For touches on anything, also on nothing: the object is null then. They are raised before the object hears of it.
    static Signal<SceneObject*, bool> Pressed;
    static Signal<SceneObject*> Clicked;
    static Signal<SceneObject*, Vec2> Dragged;
    static Signal<> ScreenResized;

    // Raised when it is known what lies under a touch and nobody has been told yet. A listener may move the touch and
    // call Raycast again.
    static Signal<Touch&> PostRaycast;
    static void Raycast(Touch& touch);

    // Everything that a ray meets on these layers, the topmost first, whatever covers it.
    static std::vector<HitBox*> RayCastAll(const Ray& ray, float reach, std::uint32_t layerMask);

    // Steps of the frame, for Interface.
    static void Update();
    static void NoticeScreenSize();
    static void Reset();

private:
    static void Follow(Touch& touch, Vec2 position, bool isDown, bool isCanceled);
    static void Press(Touch& touch);
    static void Hold(Touch& touch);
    static void Release(Touch& touch, bool isCanceled);
    static Touch& RecordOf(int id);

    static Ref<SceneObject> _selected;
};
}
