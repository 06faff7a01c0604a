/*
 * Turns the fingers and the mouse of each frame into calls on the components of the objects they
 * touch. Update brings each record to Follow, which finds the box under it with Raycast, then goes
 * on to Press, Hold or Release, and handles hovering last. The pressed object stays in the record
 * until the release, so drags reach it wherever the touch has gone. Tell reaches the object's own
 * handlers, the static signals reach listeners elsewhere. CurrentTouch, CurrentCamera and
 * CurrentRay are shared and overwritten by each touch in turn.
 */
#include "engine/ui/TouchRouter.h"

#include <algorithm>
#include <array>
#include <memory>
#include <utility>

#include <glm/matrix.hpp>

#include "engine/app/Time.h"
#include "engine/input/FrameInput.h"
#include "engine/log/Log.h"
#include "engine/objects/SceneObject.h"
#include "engine/render/Device.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"
#include "engine/ui/ActiveList.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Space.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/UiCamera.h"
#include "engine/ui/UiRoot.h"

namespace engine::ui {

Touch* TouchRouter::CurrentTouch = nullptr;
UiCamera* TouchRouter::CurrentCamera = nullptr;
Ray TouchRouter::CurrentRay;
Vec2 TouchRouter::LastPosition{0};
Ref<SceneObject> TouchRouter::_selected;
Signal<SceneObject*, bool> TouchRouter::Pressed;
Signal<SceneObject*> TouchRouter::Clicked;
Signal<SceneObject*, Vec2> TouchRouter::Dragged;
Signal<> TouchRouter::ScreenResized;
Signal<Touch&> TouchRouter::PostRaycast;

namespace {

constexpr double LongPressSeconds = 0.5;
constexpr double DoubleClickSeconds = 0.35;
constexpr float FingerTrembles = 12;  // units of the interface that a finger may move without dragging
constexpr float MouseTrembles = 4;

// They are never freed: code may hold on to a touch after its end.
std::vector<std::unique_ptr<Touch>>& TheTouches() {
    static std::vector<std::unique_ptr<Touch>> touches;
    return touches;
}

Vec2 knownScreen{0};

// Calls the active handlers among an active object's components; null is ignored. A handler may
// destroy the object or change its components, so the reference and the count are checked anew at
// each step. An exception is logged and the next handler still gets its turn.
template <class Call>
void Tell(SceneObject* object, Call call) {
    if (!object || !object->IsActive())
        return;
    const Ref<SceneObject> safe = object;
    for (std::size_t i = 0; safe && i < safe->Components().size(); ++i) {
        Component* component = safe->Components()[i].get();
        auto* handler = component->IsActive() ? dynamic_cast<TouchHandler*>(component) : nullptr;
        if (!handler)
            continue;
        try {
            call(*handler);
        } catch (...) {
            Log::CurrentException(Concat("A touch on ", safe ? safe->Name : ""));
        }
    }
}

// Without an object the first active root gives the scale; without a root it is 1.
float UnitsPerPixel(const SceneObject* object) {
    const UiRoot* root = object                              ? UiRoot::Of(*object)
                         : ActiveList<UiRoot>::All().empty() ? nullptr
                                                             : ActiveList<UiRoot>::All().front();
    return root ? root->PixelSizeAdjustment() : 1;
}

// Where the ray meets the plane in which the object's box lies.
bool Meets(const Ray& ray, float reach, const SceneObject& object, Vec2& local) {
    // In the object's own space its plane is z = 0, so an origin at z -10 and a direction with z
    // 0.5 meet it at distance 20. The direction is not normalised after the change of space, so
    // the distance still counts in lengths of the original ray and can be compared with reach.
    const glm::mat4 toLocal = glm::inverse(object.Place().World());
    const Vec3 origin = Vec3(toLocal * Vec4(ray.Origin, 1));
    const Vec3 direction = Vec3(toLocal * Vec4(ray.Direction, 0));
    // The ray runs along the plane; local stays as the caller set it.
    if (direction.z == 0)
        return false;
    const float distance = -origin.z / direction.z;
    // Written even if the point lies behind the origin or out of reach; ScreenToLocal uses it
    // without looking at the result.
    local = Vec2(origin + direction * distance);
    return distance >= 0 && distance <= reach;
}

bool IsInside(const Rect& rect, Vec2 point) {
    return point.x >= rect.X && point.x <= rect.Right() && point.y >= rect.Y && point.y <= rect.Top();
}

// The point has to lie inside each clipping panel on the way up. A panel that the ray does not
// meet hides it too.
bool IsClippedAway(const Ray& ray, float reach, const Panel* panel) {
    for (; panel; panel = panel->PanelAbove()) {
        Vec2 local;
        if (panel->IsClipping() && (!Meets(ray, reach, panel->Object(), local) || !IsInside(panel->LocalRect(), local)))
            return true;
    }
    return false;
}

struct Found {
    HitBox* Box;
    Panel* OnPanel;
    int Depth;
};

// Sorts what lies on top to the front: first by panel, where a box on a panel beats one without,
// then by greater depth, then by the later place in the hierarchy. Std::sort needs a strict order,
// so a change here must not let two boxes each come before the other.
bool IsAbove(const Found& a, const Found& b) {
    if (a.OnPanel != b.OnPanel)
        return !a.OnPanel || !b.OnPanel ? a.OnPanel != nullptr : b.OnPanel->LiesBelow(*a.OnPanel);
    return a.Depth != b.Depth ? a.Depth > b.Depth : IsBefore(b.Box->Object(), a.Box->Object());
}

std::vector<Found> FindAll(const Ray& ray, float reach, std::uint32_t layerMask) {
    std::vector<Found> found;
    for (HitBox* box : ActiveList<HitBox>::All()) {
        Vec2 local;
        // Layer 5 passes if bit 5 of the mask is set.
        if (!(layerMask >> box->Object().Layer() & 1) || !Meets(ray, reach, box->Object(), local) ||
            !IsInside(box->Area(), local))
            continue;
        Panel* panel = box->OnPanel();
        // Something faded out, on an inactive panel or clipped at this point lets the touch
        // through to what lies below.
        auto* rect = box->Object().GetInParent<RectBase>();
        if ((rect && rect->FinalAlpha() <= RectBase::FaintestAlpha) || (panel && !panel->IsActive()) ||
            IsClippedAway(ray, reach, panel))
            continue;
        found.push_back({box, panel, box->Depth()});
    }
    std::sort(found.begin(), found.end(), IsAbove);
    return found;
}
}

std::vector<HitBox*> TouchRouter::RayCastAll(const Ray& ray, float reach, std::uint32_t layerMask) {
    std::vector<HitBox*> boxes;
    for (const Found& found : FindAll(ray, reach, layerMask))
        boxes.push_back(found.Box);
    return boxes;
}

std::vector<UiCamera*> TouchRouter::Cameras() {
    return UiCamera::Active();
}

// The first camera that finds a box under the position wins, and later ones are not asked. If none
// finds one, Current stays null, while CurrentCamera and CurrentRay keep the last camera that was
// tried.
void TouchRouter::Raycast(Touch& touch) {
    touch.Current = nullptr;
    for (UiCamera* camera : Cameras()) {
        if (!camera->PixelRect().Contains(touch.Position))
            continue;
        CurrentCamera = camera;
        CurrentRay = camera->Ray(touch.Position);
        const auto found = FindAll(CurrentRay, camera->Reach(), camera->LayerMask());
        if (found.empty())
            continue;
        touch.Current = &found.front().Box->Object();
        return;
    }
}

bool TouchRouter::IsOverUi(Vec2 pixels) {
    for (UiCamera* camera : Cameras())
        if (camera->PixelRect().Contains(pixels) &&
            !FindAll(camera->Ray(pixels), camera->Reach(), camera->LayerMask()).empty())
            return true;
    return false;
}

Vec2 TouchRouter::ScreenToLocal(Vec2 pixels, const Transform& place) {
    const UiCamera* camera = UiCamera::ForLayer(place.Object().Layer());
    Vec2 local{0};
    if (camera)
        Meets(camera->Ray(pixels), camera->Reach(), place.Object(), local);
    return local;
}

SceneObject* TouchRouter::SelectedObject() {
    return _selected;
}

void TouchRouter::SetSelectedObject(SceneObject* object) {
    if (object == _selected)
        return;
    // The old object is told while it is still the selected one, the new one after the change. A
    // press on nothing passes null, which only ends the selection.
    Tell(_selected, [](TouchHandler& handler) { handler.OnSelect(false); });
    _selected = object;
    Tell(object, [](TouchHandler& handler) { handler.OnSelect(true); });
}

TextInput* TouchRouter::FocusedInput() {
    return TextInput::Focused();
}

Touch& TouchRouter::RecordOf(int id) {
    for (const auto& touch : TheTouches())
        if (touch->Id == id)
            return *touch;
    // Held by pointer, so references to a record stay valid as the list grows. A record is found
    // again by its id, and the second tap of a double click relies on that.
    Touch& touch = *TheTouches().emplace_back(std::make_unique<Touch>());
    touch.Id = id;
    return touch;
}

void TouchRouter::Press(Touch& touch) {
    touch.Pressed = touch.Current;
    touch.Travelled = Vec2(0);
    touch.PressedSince = RealTime();
    touch.IsDragging = touch.WasLong = false;
    touch.Over = nullptr;
    // The selection moves first, so whoever hears of the press already finds the new object
    // selected.
    SetSelectedObject(touch.Pressed);
    Pressed(touch.Pressed, true);
    Tell(touch.Pressed, [](TouchHandler& handler) { handler.OnPress(true); });
}

void TouchRouter::Hold(Touch& touch) {
    const float units = UnitsPerPixel(touch.Pressed);
    const float trembles = touch.Id == Touch::Mouse ? MouseTrembles : FingerTrembles;
    Vec2 delta = touch.Delta * units;
    // Travelled counts pixels and the limits count units: at 0.5 units per pixel a finger may
    // stray 24 pixels. It is the distance from the start, not the length of the way, so trembling
    // to and fro cancels out.
    touch.Travelled += touch.Delta;
    if (!touch.IsDragging) {
        if (glm::length(touch.Travelled) * units <= trembles) {
            // Only a touch that has not become a drag can be long, and WasLong lets it be told
            // once per press.
            if (!touch.WasLong && touch.Pressed && RealTime() - touch.PressedSince >= LongPressSeconds) {
                touch.WasLong = true;
                Tell(touch.Pressed, [](TouchHandler& handler) { handler.OnLongPress(); });
            }
            return;
        }
        touch.IsDragging = true;
        delta = touch.Travelled * units;  // what was held back so far
    }
    if (delta != Vec2(0)) {
        Dragged(touch.Pressed, delta);
        Tell(touch.Pressed, [&](TouchHandler& handler) { handler.OnDrag(delta); });
    }
    // Told once for each object that the drag comes upon, not in each frame, and not to the
    // dragged object itself.
    if (touch.Current != touch.Over) {
        touch.Over = touch.Current;
        if (touch.Over != touch.Pressed)
            Tell(touch.Over, [&](TouchHandler& handler) { handler.OnDragOver(touch.Pressed); });
    }
}

void TouchRouter::Release(Touch& touch, bool isCanceled) {
    // Emptied before anyone is told, so handlers find the touch already released.
    const Ref<SceneObject> pressed = std::exchange(touch.Pressed, {});
    // Press and release over nothing also match, and Clicked then gives null.
    const bool isClick = !isCanceled && !touch.IsDragging && !touch.WasLong && touch.Current == pressed;
    Pressed(pressed, false);
    Tell(pressed, [](TouchHandler& handler) { handler.OnPress(false); });
    if (!isClick)
        return;
    Clicked(pressed);
    Tell(pressed, [](TouchHandler& handler) { handler.OnClick(); });
    const bool isSecond =
        pressed && touch.ClickedLast == pressed && RealTime() - touch.ClickedLastAt < DoubleClickSeconds;
    // Forgotten after a double click, so that a third click starts anew: clicks at 0, 0.2 and 0.4
    // seconds give one double click, not two.
    touch.ClickedLast = isSecond ? nullptr : pressed.Get();
    touch.ClickedLastAt = RealTime();
    if (isSecond)
        Tell(pressed, [](TouchHandler& handler) { handler.OnDoubleClick(); });
}

void TouchRouter::Follow(Touch& touch, Vec2 position, bool isDown, bool isCanceled) {
    const bool isNew = isDown && !touch.IsDown;
    const bool hasEnded = !isDown && touch.IsDown;
    // A finger was nowhere before it landed, so its first delta is zero. The mouse also moves
    // between clicks and keeps its real one.
    touch.LastPosition = isNew && touch.Id != Touch::Mouse ? position : touch.Position;
    touch.Position = LastPosition = position;
    touch.Delta = touch.Position - touch.LastPosition;
    touch.Last = touch.Current;
    touch.IsDown = isDown;

    CurrentTouch = &touch;
    Raycast(touch);
    // Comes before anything reads Current, so a listener can still change what the touch has hit.
    PostRaycast(touch);
    // The end passes through Hold as well, so movement in the last frame counts: a finger that
    // slides away as it lifts ends a drag and does not click.
    if (isNew)
        Press(touch);
    else if (isDown || hasEnded)
        Hold(touch);
    if (hasEnded)
        Release(touch, isCanceled);

    // Hovering stands still while the button is held and catches up after the release.
    if (touch.Id == Touch::Mouse && touch.Current != touch.Hovered && !isDown) {
        Tell(std::exchange(touch.Hovered, touch.Current), [](TouchHandler& handler) { handler.OnHover(false); });
        Tell(touch.Hovered, [](TouchHandler& handler) { handler.OnHover(true); });
    }
}

void TouchRouter::Update() {
    // Comes first, so that the roots fit the screen before touches are looked up.
    NoticeScreenSize();
    const FrameInput& input = CurrentInput();
    // A copy, so that the loop does not depend on the list while handlers run.
    for (const FingerTouch& finger : std::vector(input.Touches)) {
        const bool isCanceled = finger.Phase == TouchPhase::Canceled;
        Touch& touch = RecordOf(finger.Id);
        const bool isDown = !isCanceled && finger.Phase != TouchPhase::Ended;
        // Such a touch was never seen down, so a press is put in first; without it Release would
        // have nothing to click. A canceled one gets no press.
        if (!isDown && !touch.IsDown && finger.Phase == TouchPhase::Ended)
            Follow(touch, finger.Position, true, false);  // down and up within one frame
        Follow(touch, finger.Position, isDown, isCanceled);
        // A lifted finger points at nothing, while the mouse keeps its object for hovering and the
        // wheel.
        if (!isDown)
            touch.Current = nullptr;
    }

    Touch& mouse = RecordOf(Touch::Mouse);
    const bool isMouseDown = input.MouseHeld[0];
    if (input.MousePressed[0] && !isMouseDown && !mouse.IsDown)
        Follow(mouse, input.MousePosition, true, false);
    // While fingers touch the screen, the mouse is followed only if it is held, just released or
    // moved. A release without focus counts as canceled and does not click.
    if (isMouseDown || mouse.IsDown || input.MousePosition != mouse.Position || input.Touches.empty())
        Follow(mouse, input.MousePosition, isMouseDown, !input.HasFocus);
    if (input.MouseWheel != 0)
        Tell(mouse.Current, [&](TouchHandler& handler) { handler.OnScroll(input.MouseWheel); });
}

void TouchRouter::NoticeScreenSize() {
    const Device& device = Device::Current();
    const Vec2 screen{static_cast<float>(device.Width()), static_cast<float>(device.Height())};
    // The known size is zero at the start and after Reset, so the next real size counts as new.
    const bool isNew = screen != std::exchange(knownScreen, screen);
    // The roots are fitted in each frame, and before the signal, so its listeners find them in
    // their new size.
    for (UiRoot* root : std::vector(ActiveList<UiRoot>::All()))
        root->FitScreen();
    if (isNew)
        ScreenResized();
}

void TouchRouter::Reset() {
    TheTouches().clear();
    // Points into the records just cleared, so it has to go with them. The signals keep their
    // listeners.
    CurrentTouch = nullptr;
    CurrentCamera = nullptr;
    _selected = nullptr;
    knownScreen = {};
}
}
