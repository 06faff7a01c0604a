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
    if (std::exchange(_alphaStamp, frame) != frame) {
        RectBase* above = Above();
        _finalAlpha = Alpha() * _visibleRatio * (above ? above->CalculateFinalAlpha(frame) : 1);
    }
    return _finalAlpha;
}

float RectBase::FinalAlpha() {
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

// Where the side's place lies in the space of `space`.
Vec3 PlaceOf(const AnchorSide& side, const RectBase& anchored, const SceneObject* space) {
    const SceneObject* target = side.Target;
    Rect rect;
    if (side.IsToScreen) {
        const UiRoot* root = UiRoot::Of(anchored.Object());
        if (!root)
            return {};
        target = &root->Object();
        rect = root->Screen();
    } else if (const auto* targetRect = target->Get<RectBase>()) {
        rect = targetRect->LocalRect();
    }
    return Convert(Vec3(rect.At(Vec2(side.Relative)), 0), target, space);
}
}

void RectBase::UpdateAnchors() {
    _areAnchorsDue = false;
    if (!IsAnchored() || std::exchange(_isFitting, true))
        return;
    for (const AnchorSide* side : {&Anchor.Left, &Anchor.Bottom, &Anchor.Right, &Anchor.Top})
        if (side->Target)
            if (auto* target = side->Target->Get<RectBase>(); target && target->AreAnchorsDue())
                target->UpdateAnchors();
    FitToAnchors();
    _isFitting = false;
}

void RectBase::FitToAnchors() {
    if (!IsAnchored())
        return;
    const SceneObject* space = Object().Parent();
    const Rect now = LocalRect();
    const Vec2 place = Vec2(Place().LocalPosition());
    Vec2 low = now.Min() + place;
    Vec2 high = now.Max() + place;
    const auto fit = [&](const AnchorSide& lowSide, const AnchorSide& highSide, int axis) {
        const float length = high[axis] - low[axis];
        if (lowSide.IsSet())
            low[axis] = PlaceOf(lowSide, *this, space)[axis] + static_cast<float>(lowSide.Absolute);
        if (highSide.IsSet())
            high[axis] = PlaceOf(highSide, *this, space)[axis] + static_cast<float>(highSide.Absolute);
        if (!lowSide.IsSet())
            low[axis] = high[axis] - length;
        if (!highSide.IsSet())
            high[axis] = low[axis] + length;
        high[axis] = std::max(high[axis], low[axis]);
    };
    const bool isX = Anchor.Left.IsSet() || Anchor.Right.IsSet();
    const bool isY = Anchor.Bottom.IsSet() || Anchor.Top.IsSet();
    if (isX)
        fit(Anchor.Left, Anchor.Right, 0);
    if (isY)
        fit(Anchor.Bottom, Anchor.Top, 1);
    Fit({.To = Rect::Between(low, high),
         .MovesX = isX,
         .MovesY = isY,
         .ResizesX = Anchor.Left.IsSet() && Anchor.Right.IsSet(),
         .ResizesY = Anchor.Bottom.IsSet() && Anchor.Top.IsSet()});
}

void UpdateAnchorsBelow(SceneObject& object) {
    if (auto* rect = object.Get<RectBase>())
        rect->UpdateAnchors();
    for (SceneObject* child : object.Children())
        UpdateAnchorsBelow(*child);
}
}
