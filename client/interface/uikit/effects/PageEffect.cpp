/*
 * Turns a page by mirroring its corner in a fold line. Begin lends two pages to the sides, each a
 * clipping panel with a container, and enables the component; OnFrame then passes the last touch
 * position to Drag, which finds the moved corner, derives the fold from it and lays out both
 * panels. End gives the pages back to the parents that Take stored. The sides are built in
 * OnCreate, so it has to run before Begin.
 */
#include "uikit/effects/PageEffect.h"

#include <cmath>
#include <numbers>

#include "engine/math/VectorTypes.h"
#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Widget.h"

using engine::SceneObject;
using engine::Vec3;
using engine::ui::Panel;
using engine::ui::TouchRouter;

REFLECT_COMPONENT(PageEffect, engine::Component, FIELDS(), CALLS())

namespace {
constexpr float Pi = std::numbers::pi_v<float>;

enum Corners { LowerLeft, UpperLeft, UpperRight, LowerRight };

void ChangeParent(engine::ui::Widget& widget, SceneObject* parent, const Vec3& place) {
    widget.Object().SetParent(parent, false);
    widget.Place().SetLocalPosition(place);
    widget.Place().SetLocalEulerAngles(Vec3(0));
    engine::Broadcast(widget.Object(), "ParentHasChanged");
}
}

void PageEffect::Begin(SceneObject& parent, Widget& left, Widget& right, Widget& nextLeft, Widget& nextRight,
                       float ratio, bool leftToRight) {
    parent.GetOrAdd<PageEffect>().Begin(left, right, nextLeft, nextRight, ratio, leftToRight);
}

void PageEffect::End(SceneObject& parent) {
    if (auto* effect = parent.Get<PageEffect>())
        effect->End();
}

void PageEffect::OnCreate() {
    const Panel* above = nullptr;
    for (const SceneObject* object = Object().Parent(); object && !above; object = object->Parent())
        above = object->Get<Panel>();
    for (Side* side : {&_flap, &_revealed}) {
        SceneObject& object = Object().Owner().Create("Page", &Object());
        object.SetLayer(Object().Layer());
        side->Clip = &object.AddComponent<Panel>();
        side->Clip->Clip = engine::ui::Clipping::SoftClip;
        // One deeper than the nearest panel above, or 1 where there is none.
        side->Clip->Depth = above ? above->Depth + 1 : 1;
        side->Container = &object.Owner().Create("Container", &object);
        side->Container->SetLayer(Object().Layer());
    }
}

void PageEffect::Side::Take(Widget& page) {
    Page = &page;
    OriginParent = page.Object().Parent();
    OriginPos = page.Place().LocalPosition();
    Height = glm::length(page.LocalSize());
    ChangeParent(page, Container, Vec3(0));
}

// Clearing Page lets End run twice, or before a first Begin, without moving a page again.
void PageEffect::Side::GiveBack() {
    if (Page)
        ChangeParent(*Page, OriginParent, OriginPos);
    Page = nullptr;
}

void PageEffect::Begin(Widget& left, Widget& right, Widget& nextLeft, Widget& nextRight, float ratio,
                       bool leftToRight) {
    // A turn still running must end first; otherwise Take would store a container as the page's
    // origin.
    End();
    _origins = {&left, &right};
    _ratio = ratio;
    _leftToRight = leftToRight;
    _flap.Take(leftToRight ? nextRight : nextLeft);
    _revealed.Take(leftToRight ? nextLeft : nextRight);
    SetEnabled(true);
    OnFrame();
}

void PageEffect::End() {
    _flap.GiveBack();
    _revealed.GiveBack();
    SetEnabled(false);
}

void PageEffect::OnFrame() {
    Drag(TouchRouter::ScreenToLocal(TouchRouter::LastPosition, Place()));
}

PageEffect::Corner PageEffect::FindCornerPos(Vec2 touch) const {
    const Widget& turning = *_origins[_leftToRight ? 0 : 1];
    const Vec2 place(turning.Place().LocalPosition());
    const auto corners = turning.LocalCorners();
    const Vec2 low = place + Vec2(corners[_leftToRight ? LowerLeft : LowerRight]);
    const Vec2 high = place + Vec2(corners[_leftToRight ? UpperLeft : UpperRight]);

    const Vec2 way = low + (high - low) * _ratio - touch;
    // atan2 gives the fold's direction, at right angles to `way`; mirroring the upright edge in it
    // gives 2 * fold - 90 degrees. A `way` of (100, 0) has a fold of 90, and the edge stays
    // upright.
    const float angle = 2 * std::atan2(way.x, -way.y) - Pi / 2;  // of the outer edge, once it is folded
    const Vec2 edge = Vec2(std::cos(angle), std::sin(angle)) * static_cast<float>(_flap.Page->Height());
    const Vec2 lowNow = touch - edge * _ratio;

    const auto* book = Object().Get<Widget>();
    const engine::Rect area = book ? book->LocalRect() : engine::Rect();
    // If the lower corner would leave the book at its outer side or bottom, the upper one takes
    // over. Without a Widget on the object the lower one stays in use.
    const bool isOutside = book && ((_leftToRight ? lowNow.x < area.X : lowNow.x > area.Right()) || lowNow.y < area.Y);
    return isOutside ? Corner{lowNow + edge, high, true} : Corner{lowNow, low, false};
}

void PageEffect::PinCorner(const Side& side, int corner) {
    side.Page->Place().SetLocalPosition(-side.Page->LocalCorners()[static_cast<std::size_t>(corner)]);
}

// Strips are clipped out of the page beside the fold, which runs upwards in the panel's own space.
void PageEffect::Side::Lay(Vec2 place, float angle, Vec2 strip, float breadth, Vec2 pagePlace, float pageAngle) const {
    Clip->Place().SetLocalPosition({place, 0});
    Clip->Place().SetLocalEulerAngles({0, 0, glm::degrees(angle)});
    Clip->SetBaseClipRegion({strip, breadth, Height});
    Container->Place().SetLocalPosition({pagePlace, 0});
    Container->Place().SetLocalEulerAngles({0, 0, glm::degrees(pageAngle)});
}

void PageEffect::Drag(Vec2 point) {
    if (!_flap.Page || !_revealed.Page || !_origins[0] || !_origins[1])
        return;
    Corner corner = FindCornerPos(point);
    // Named as on the left page. The flap shows the back of the turned page, so there the corner
    // under the finger is on the opposite side.
    const int inner = corner.IsTop ? UpperRight : LowerRight, outer = corner.IsTop ? UpperLeft : LowerLeft;
    PinCorner(_flap, _leftToRight ? inner : outer);
    PinCorner(_revealed, _leftToRight ? outer : inner);

    Vec2 way = corner.AtRest - corner.Now;
    const float length = glm::length(way);
    const float sine = length > 0 ? way.x / length : 0;  // of the fold's angle
    // Leaving here also keeps way.x off 0 for the division below.
    const bool isFlat = std::abs(sine) < 0.001f;         // then there is nothing to see of the other pages
    _flap.Clip->SetVisible(!isFlat);
    _revealed.Clip->SetVisible(!isFlat);
    if (isFlat)
        return;

    // The fold crosses the page's edge at most at the spine.
    const float longest = std::abs(2 * static_cast<float>(_flap.Page->Width()) * sine);
    // The fold meets the edge at length / (2 * sine) from the corner. With a width of 300 and a
    // sine of 0.5, that is 300 at a length of 300, the limit here.
    if (length > longest) {
        corner.Now = corner.AtRest - way * (longest / length);
        way = corner.AtRest - corner.Now;
    }
    const float fold = std::atan2(way.x, -way.y);
    const float breadth = glm::length(way) / 2;  // from the fold to either place of the corner
    // From the crossing along the fold to the middle between both places of the corner. A `way` of
    // (60, -80) gives (53.3, 40), and the crossing lies 83.3 beside the corner at rest, at its
    // height.
    const Vec2 along = Vec2(-way.y, way.x) * (-way.y / (2 * way.x));
    const Vec2 crossing = (corner.Now + corner.AtRest) / 2.0f - along;  // of the fold and the page's edge

    const float turn = _leftToRight ? fold + Pi / 2 : fold - Pi / 2;
    const float side = _leftToRight ? -1.0f : 1.0f, up = corner.IsTop ? -1.0f : 1.0f;
    const float rise = glm::length(along) * up;
    _flap.Lay(crossing, turn, {-breadth * side / 2, _flap.Height * up / 2}, breadth, {-breadth * side, rise},
              2 * fold - Pi - turn);
    // Turning the page by -turn undoes the panel's tilt, so it stays upright while the clip moves
    // over it.
    _revealed.Lay(crossing, turn, {breadth * side / 2, _revealed.Height * up / 2}, breadth, {breadth * side, rise},
                  -turn);
}
