/*
 * Finds what a touch would reach by asking the UI's own touch router, not by comparing depths. One
 * search lists the hit boxes that are met at their own middle. The other takes controls with
 * enough of their area in sight, casts at the middle of that part and reports those where
 * something foreign is met. Smaller helpers tell controls, tabs and rows apart and put text and
 * paths into words. Results hold plain pointers into the current world, so use them before its
 * objects change.
 */
#include "developer/Touchables.h"

#include <algorithm>
#include <optional>

#include "engine/app/Window.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiCamera.h"
#include "map/indicators/MapIndicators.h"
#include "notices/Announcer.h"
#include "ui/TooltipBase.h"
#include "ui/UIBase.h"
#include "uikit/IconTabList.h"
#include "uikit/MessageBox.h"
#include "uikit/ScalableGaugeAddon.h"
#include "uikit/TweenerPlayer.h"
#include "uikit/curtains/LoadingCurtainGroup.h"
#include "uikit/scroll/KScrollViewBase.h"

using engine::Rect;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using engine::ui::HitBox;
using engine::ui::Label;
using engine::ui::Panel;
using engine::ui::RectBase;
using engine::ui::TouchRouter;
using engine::ui::UiCamera;

namespace {
constexpr float FaintestToSee = 0.05f;

// Areas that don't meet get a size of zero. With x from 0 to 10 and from 20 to 30, low is 20 and
// the width 10 - 20 = -10 is raised to 0. Unraised, two negative sides would multiply to a
// positive area in SeenArea.
Rect Common(const Rect& a, const Rect& b) {
    const Vec2 low = glm::max(a.Min(), b.Min());
    const Vec2 size = glm::max(glm::min(a.Max(), b.Max()) - low, Vec2(0));
    return {low.x, low.y, size.x, size.y};
}

// Projects two opposite corners and sorts them again, since a mirrored place can swap them on the
// screen.
Rect OnScreen(const UiCamera& camera, const engine::Transform& place, const Rect& area) {
    const Vec2 a = camera.Eye()->WorldToScreen(place.ToWorld(Vec3(area.Min(), 0)));
    const Vec2 b = camera.Eye()->WorldToScreen(place.ToWorld(Vec3(area.Max(), 0)));
    const Vec2 low = glm::min(a, b), size = glm::abs(a - b);
    return {low.x, low.y, size.x, size.y};
}

// What is left of a box once lists and the screen have cut off their parts; in pixels.
std::optional<Rect> SeenArea(const HitBox& box) {
    const UiCamera* camera = UiCamera::ForLayer(box.Object().Layer());
    auto* rect = box.Object().GetInParent<RectBase>();
    const Panel* own = box.OnPanel();
    // A box without a RectBase or a panel isn't ruled out by that; only one that is there and too
    // faint or inactive hides it.
    if (!camera || !camera->Eye() || (rect && rect->FinalAlpha() <= FaintestToSee) || (own && !own->IsActive()))
        return std::nullopt;
    const Rect whole = OnScreen(*camera, box.Place(), box.Area());
    Rect seen = Common(whole, camera->PixelRect());
    // Clipping panels can be nested, so the walk goes up to the topmost one, and each can only
    // shrink what is left.
    for (const Panel* panel = own; panel; panel = panel->PanelAbove())
        if (panel->IsClipping())
            seen = Common(seen, OnScreen(*camera, panel->Place(), panel->LocalRect()));
    // Rows that are scrolled away nearly whole are not what a player aims at.
    constexpr float EnoughToTouch = 0.6f;
    // A row of 100 by 50 pixels needs more than 3000 of its 5000 in sight: with 40 of its height
    // left it has 4000 and stays, with 25 it has 2500 and is dropped. A box without any area is
    // dropped too, as 0 <= 0.
    if (seen.Width * seen.Height <= EnoughToTouch * whole.Width * whole.Height)
        return std::nullopt;
    return seen;
}

// Popups, questions, curtains and news may lie over the rest of the screen: it comes back when they go. Marks on a map
// lie where the things are.
bool IsMeantToCover(const SceneObject& cover, const SceneObject& control) {
    if (cover.GetInParent<MapIndicator>())
        return true;
    // A popup excuses the cover only if the control lies outside that popup. When both are in the
    // same message box, the control is still reported.
    const auto isIn = [&](const engine::Component* one) { return one && !control.IsBelow(one->Object()); };
    return isIn(cover.GetInParent<TooltipBase>()) || isIn(cover.GetInParent<MessageBox>()) ||
           isIn(cover.GetInParent<LoadingCurtainGroup>()) || isIn(cover.GetInParent<UI::Alarm::Announcer>());
}

// Gives null when the touch meets nothing.
SceneObject* MetAt(Vec2 pixels) {
    engine::ui::Touch touch;
    touch.Position = pixels;
    TouchRouter::Raycast(touch);
    return touch.Current.Get();
}
}

bool IsSeen(Label& label) {
    return label.IsActive() && label.FinalAlpha() > FaintestToSee;
}

bool IsControl(const SceneObject& object) {
    // One fitting component is enough. Those that aren't touch handlers leave both casts null and
    // answer false.
    return std::ranges::any_of(object.Components(), [](const auto& component) {
        const auto* handler = dynamic_cast<const engine::ui::TouchHandler*>(component.get());
        // For an event listener its clicks alone decide, so one with nothing attached to Clicked
        // is no control.
        if (const auto* listener = dynamic_cast<const engine::ui::EventListener*>(handler))
            return !listener->Clicked.IsEmpty() || !listener->Clicked.Bound.empty();
        // What is only dragged, or just moves with the touch of something else.
        return handler && !dynamic_cast<const engine::ui::DragScrollView*>(handler) &&
               !dynamic_cast<const engine::ui::DragForwarder*>(handler) && !dynamic_cast<const TooltipBase*>(handler) &&
               !dynamic_cast<const TweenerPlayer*>(handler) && !dynamic_cast<const ScalableGaugeAddon*>(handler);
    });
}

bool IsTab(const SceneObject& object) {
    return object.Get<UI::Control::IconTabWidget>() != nullptr;
}

bool IsInList(const SceneObject& object) {
    // The first test keeps a scroll view from counting as a row of its own list.
    return !object.Get<KScrollViewBase>() && object.GetInParent<KScrollViewBase>();
}

std::string TextOn(const SceneObject& object) {
    std::string text;
    // Bars go only between texts that are kept: labels "Axe", "" and "3" give "Axe | 3".
    for (Label* label : const_cast<SceneObject&>(object).GetAllInChildren<Label>())
        if (IsSeen(*label) && !label->Text().empty())
            text += (text.empty() ? "" : " | ") + label->Text();
    return text;
}

// The text must lie within one label; words spread over two aren't found. An empty text matches as
// soon as any label is seen.
bool Reads(const SceneObject& object, std::string_view text) {
    for (Label* label : const_cast<SceneObject&>(object).GetAllInChildren<Label>())
        if (IsSeen(*label) && label->Text().find(text) != std::string::npos)
            return true;
    return false;
}

std::string PathOf(const SceneObject& object) {
    std::string path = object.Name;
    // Puts each parent in front and stops after the first that has a UIBase, whose name is still
    // part of the path. Without one the path runs up to the root. A UIBase on the object itself
    // doesn't stop the walk.
    for (const SceneObject* above = object.Parent(); above; above = above->Parent()) {
        path = above->Name + "/" + path;
        if (above->Get<UIBase>())
            break;
    }
    return path;
}

std::vector<Touchable> Touchables() {
    std::vector<Touchable> found;
    for (HitBox* box : engine::World::Current().FindAll<HitBox>()) {
        const UiCamera* camera = UiCamera::ForLayer(box->Object().Layer());
        if (!camera || !camera->Eye())
            continue;
        const Vec2 middle = camera->Eye()->WorldToScreen(box->Place().ToWorld(Vec3(box->Area().Center(), 0)));
        // The very object must be met. Where a child with its own box covers the middle, the child
        // is listed and not its parent.
        if (MetAt(middle) == &box->Object())
            found.push_back({&box->Object(), middle});
    }
    return found;
}

std::string CoveredControl::Text() const {
    return engine::Concat(PathOf(*Object), " \"", TextOn(*Object), "\" can't be touched: ", PathOf(*By),
                          " lies over it");
}

std::vector<CoveredControl> CoveredControls() {
    std::vector<CoveredControl> found;
    for (HitBox* box : engine::World::Current().FindAll<HitBox>()) {
        SceneObject& object = box->Object();
        const std::optional<Rect> seen = IsControl(object) ? SeenArea(*box) : std::nullopt;
        if (!seen)
            continue;
        // Aims at the middle of the part in sight, as the middle of the whole box may be cut off
        // by a list.
        SceneObject* met = MetAt(seen->Center());
        // Meeting nothing means there is no cover to name, and meeting a child of the control
        // still means touching the control.
        if (!met || met == &object || met->IsBelow(object))
            continue;
        if (IsMeantToCover(*met, object))
            continue;
        found.push_back({&object, met});
    }
    return found;
}
