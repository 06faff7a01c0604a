/*
 * Fits rectangles to what their sides are tied to, and works out their final alpha and corners.
 * UpdateAnchors first brings the targets up to date; FitToAnchors then reckons the new rectangle
 * in the parent's space and hands it to the virtual Fit. The rect above is looked up once and kept
 * until the object is enabled again or its parent changes. Final alphas are kept by stamp.
 */
#include "engine/ui/RectBase.h"

#include <utility>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Space.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/UiTypes.h"

namespace engine::ui {

REFLECT_COMPONENT(RectBase, Component, FIELDS(Anchor, Anchoring), CALLS(ParentHasChanged))

void RectBase::OnEnable() {
    _isAboveKnown = false;
    FitToAnchors();
    _areAnchorsDue = true;  // once more when all that was made with it stands
}

RectBase* RectBase::Above() const {
    // The flag is set even when nothing is found, so a rect at the top does not search again at
    // each call.
    if (!std::exchange(_isAboveKnown, true)) {
        const SceneObject* parent = Object().Parent();
        _above = parent ? parent->GetInParent<RectBase>() : nullptr;
    }
    return _above;
}

int RectBase::NextStamp() {
    static int last = 0;
    return ++last;
}

float RectBase::CalculateFinalAlpha(int frame) {
    // The stamp lets siblings share one calculation of what lies above them. An alpha of 0.5 with
    // a visible ratio of 1 and 0.8 from above gives 0.4.
    if (std::exchange(_alphaStamp, frame) != frame) {
        RectBase* above = Above();
        _finalAlpha = Alpha() * _visibleRatio * (above ? above->CalculateFinalAlpha(frame) : 1);
    }
    return _finalAlpha;
}

float RectBase::FinalAlpha() {
    // A fresh number makes the kept results above count as old, so a SetAlpha made since then is
    // seen.
    return CalculateFinalAlpha(NextStamp());
}

std::array<Vec3, 4> RectBase::LocalCorners() const {
    const Rect rect = LocalRect();
    return {Vec3(rect.X, rect.Y, 0), Vec3(rect.X, rect.Top(), 0), Vec3(rect.Right(), rect.Top(), 0),
            Vec3(rect.Right(), rect.Y, 0)};
}

std::array<Vec3, 4> RectBase::WorldCorners() const {
    auto corners = LocalCorners();
    for (Vec3& corner : corners)
        corner = Place().ToWorld(corner);
    return corners;
}

void RectBase::SetAnchor(SceneObject* to, int left, int bottom, int right, int top) {
    Anchor.Left.Set(to, 0, left);
    Anchor.Bottom.Set(to, 0, bottom);
    Anchor.Right.Set(to, 1, right);
    Anchor.Top.Set(to, 1, top);
    UpdateAnchors();
}

void RectBase::SetAnchorToScreen() {
    Anchor.Left = Anchor.Bottom = {{}, true, 0, 0};
    Anchor.Right = Anchor.Top = {{}, true, 1, 0};
    UpdateAnchors();
}

bool RectBase::IsAnchored() const {
    return Anchor.Left.IsSet() || Anchor.Bottom.IsSet() || Anchor.Right.IsSet() || Anchor.Top.IsSet();
}

namespace {

// Finds places on what the sides of a rectangle are tied to. That is mostly the same for all four, so it is kept.
class AnchorPlaces {
public:
    explicit AnchorPlaces(const RectBase& anchored) : _anchored(anchored), _space(anchored.Object().Parent()) {}

    // In the space of the rectangle's parent.
    Vec3 PlaceOf(const AnchorSide& side) {
        const SceneObject* target = side.Target;
        // For the screen _target is the root's object, not the side's own target, so the two are
        // not compared then. Pass only sides that are set, as LookAt follows the target without a
        // check.
        if (!_target || side.IsToScreen != _isScreen || (target != _target && !_isScreen))
            LookAt(target, side.IsToScreen);
        return _target ? Convert(Vec3(_area.At(Vec2(side.Relative)), 0), _target, _space) : Vec3(0);
    }

private:
    void LookAt(const SceneObject* target, bool isScreen) {
        _isScreen = isScreen;
        _target = target;
        _area = {};
        if (isScreen) {
            const UiRoot* root = UiRoot::Of(_anchored.Object());
            _target = root ? &root->Object() : nullptr;
            _area = root ? root->Screen() : Rect();
        } else if (const auto* rect = target->Get<RectBase>()) {
            _area = rect->LocalRect();
        }
    }

    const RectBase& _anchored;
    const SceneObject* const _space;
    const SceneObject* _target = nullptr;
    bool _isScreen = false;
    Rect _area;
};
}

void RectBase::UpdateAnchors() {
    _areAnchorsDue = false;
    // The flag ends circles: if A is tied to B and B to A, the call that comes back to A returns
    // here. It is set only for anchored rects, because the test before it ends the condition for
    // others.
    if (!IsAnchored() || std::exchange(_isFitting, true))
        return;
    const SceneObject* seen = nullptr;
    for (const AnchorSide* side : {&Anchor.Left, &Anchor.Bottom, &Anchor.Right, &Anchor.Top}) {
        const SceneObject* object = side->Target;
        // Passes over sides without an object and over a target that was just dealt with.
        if (!object || std::exchange(seen, object) == object)
            continue;
        if (auto* target = object->Get<RectBase>(); target && target->AreAnchorsDue())
            target->UpdateAnchors();
    }
    FitToAnchors();
    _isFitting = false;
}

void RectBase::FitToAnchors() {
    if (!IsAnchored())
        return;
    AnchorPlaces places(*this);
    const Rect now = LocalRect();
    const Vec2 place = Vec2(Place().LocalPosition());
    // The rectangle is in the object's own space; adding the position brings it into the parent's,
    // where PlaceOf gives its answers.
    Vec2 low = now.Min() + place;
    Vec2 high = now.Max() + place;
    Fitting fitting;
    const auto fit = [&](const AnchorSide& lowSide, const AnchorSide& highSide, int axis, bool& moves, bool& resizes) {
        // Taken before a side moves, so that one tied side shifts the rectangle and two stretch
        // it. From 100 to 300, a low side tied at 150 gives 150 to 350, a high side tied at 250
        // gives 50 to 250, and both together give 150 to 250.
        const float length = high[axis] - low[axis];
        const bool isLowSet = lowSide.IsSet(), isHighSet = highSide.IsSet();
        if (isLowSet)
            low[axis] = places.PlaceOf(lowSide)[axis] + static_cast<float>(lowSide.Absolute);
        if (isHighSet)
            high[axis] = places.PlaceOf(highSide)[axis] + static_cast<float>(highSide.Absolute);
        else if (isLowSet)
            high[axis] = low[axis] + length;
        if (!isLowSet && isHighSet)
            low[axis] = high[axis] - length;
        // Sides that have crossed give a length of 0, not a negative one.
        high[axis] = std::max(high[axis], low[axis]);
        moves = isLowSet || isHighSet;
        resizes = isLowSet && isHighSet;
    };
    fit(Anchor.Left, Anchor.Right, 0, fitting.MovesX, fitting.ResizesX);
    fit(Anchor.Bottom, Anchor.Top, 1, fitting.MovesY, fitting.ResizesY);
    fitting.To = Rect::Between(low, high);
    Fit(fitting);
}

// Parents come first because children are often tied to them and need their new rectangle.
void UpdateAnchorsBelow(SceneObject& object) {
    if (auto* rect = object.Get<RectBase>())
        rect->UpdateAnchors();
    for (SceneObject* child : object.Children())
        UpdateAnchorsBelow(*child);
}
}
