/*
 * Splits an upright display between a landscape screen at full size and a small view of it, and
 * turns touches on the small view into touches on the large one. The opening and closing of
 * screens and changes of the display's size decide whether the group is open and which screen it
 * holds. Layout comes first and yields rectangles and scales; scrolling and the mapping of touches
 * work from these. The scroll position is a share of the landscape width, and a held screen goes
 * back to x = 0 before it is let go.
 */
#include "ui/CloneGroup.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiCamera.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/UiTypes.h"
#include "ui/UIManager.h"
#include "ui/UIPanelClone.h"
#include "ui/UIRootAnchor.h"
#include "ui/UIUtility.h"

using engine::Vec2;
using engine::Vec3;
using engine::ui::Panel;
using engine::ui::Touch;
using engine::ui::TouchRouter;
using engine::ui::Widget;

REFLECT_COMPONENT(CloneGroup, UIBase, FIELDS(_cloneViewer, _viewRect, _originArea, _touchBox, _dragBox), CALLS())

namespace {
constexpr float OriginWidth = 1280;  // of screens that are made for landscape

// In the space of the interface's root, whose middle is that of the display.
engine::Rect AreaOf(const Widget& widget) {
    const engine::Rect rect = widget.LocalRect();
    const Vec2 place = Vec2(widget.Place().LocalPosition());
    return {place.x + rect.X, place.y + rect.Y, rect.Width, rect.Height};
}

// Moves the origin from the middle of the display to its lower left corner: on a display 720 wide,
// x = -360 becomes 0 and a width of 360 becomes 0.5.
engine::Rect AsFractions(const engine::Rect& area, Vec2 screen) {
    return {(screen.x / 2 + area.X) / screen.x, (screen.y / 2 + area.Y) / screen.y, area.Width / screen.x,
            area.Height / screen.y};
}

void SetLocalX(UIBase& screen, float x) {
    Vec3 position = screen.Place().LocalPosition();
    position.x = x;
    screen.Place().SetLocalPosition(position);
}
}

int CloneGroup::BetweenMargin() const {
    return _dragBox ? _dragBox->Height() : 0;
}

void CloneGroup::OnCreate() {
    TryClose();
}

void CloneGroup::OnFirstFrame() {
    UIOpened.Add(*this, &CloneGroup::OpenUIClosedOpenedChanged);
    UIClosed.Add(*this, &CloneGroup::OpenUIClosedOpenedChanged);
    TouchRouter::PostRaycast.Add(*this, &CloneGroup::FollowTouch);
}

void CloneGroup::OnDestroy() {
    // The event is static and outlives the group, so it must not keep a handler that leads here.
    TouchRouter::PostRaycast.Remove(*this);
}

bool CloneGroup::TryClose() {
    // Needs `_origin`, so it comes before that is cleared; otherwise the screen would stay
    // shifted.
    MoveOriginBack();
    _origin = nullptr;
    _touch = nullptr;
    if (_cloneViewer)
        _cloneViewer->SetTarget(nullptr);
    return UIBase::TryClose();
}

void CloneGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (!UIManager::IsPortrait)
        return Close();
    // Layout goes first: the next call places marker and viewer by the width, position and scale
    // that are computed here.
    UpdateClonePosition();
    OpenUIClosedOpenedChanged();
}

void CloneGroup::OpenUIClosedOpenedChanged() {
    UIBase* current = CurrentUI();
    if (!UIManager::IsPortrait || !current || current->Anchor() != AnchorType::CloneFullscreen)
        return Close();
    Open();
    Set(*current);
}

void CloneGroup::MoveOriginBack() {
    if (_origin)
        SetLocalX(*_origin, 0);
}

void CloneGroup::Set(UIBase& ui) {
    MoveOriginBack();
    _origin = &ui;
    if (_cloneViewer)
        _cloneViewer->SetTarget(dynamic_cast<Panel*>(ui.Rect()));
    // A screen starts at its left edge, even if it is the one that was held already.
    RefreshViewRect(0);
    UIUtility::UpdateAnchors(&ui.Object());
}

void CloneGroup::RefreshViewRect(float offset) {
    if (!_touchBox || !_viewRect || !_cloneViewer)
        return;
    const auto width = static_cast<float>(std::max(1, _touchBox->Width()));
    const auto marker = static_cast<float>(_viewRect->Width());
    // A marker wider than the box makes the upper limit negative, and the outer max turns that
    // into 0. With a box of 720 and a marker of 405 the offset ends at 315: the ratio is 0.4375
    // and the screen moves by 560, which brings the right end of 1280 to the edge of a display 720
    // wide.
    offset = std::max(0.0f, std::min(offset, width - marker));
    _viewRect->Place().SetLocalPosition({offset, 0, 0});
    _currentRatio = offset / width;
    // What is shown in small moves along with the screen: the viewer makes up for it and seems to stand still.
    const float moved = _currentRatio * OriginWidth;
    if (_origin)
        SetLocalX(*_origin, -moved);
    // On a display 720 wide the scale is 0.5625, so a move of 560 is made up for by 315.
    _cloneViewer->Place().SetLocalPosition(_cloneViewerPos + Vec3(moved * _cloneViewerRatio, 0, 0));
}

void CloneGroup::UpdateClonePosition() {
    Widget* full = UIRootAnchor::GetRootAnchor(AnchorType::CloneFullscreen);
    Widget* clone = UIRootAnchor::GetRootAnchor(AnchorType::Clone);
    if (!full || !clone || !_touchBox || !_viewRect || !_cloneViewer)
        return;
    const Vec2 screen(UIManager::ScreenWidth(), UIManager::ScreenHeight());
    const engine::Rect origin = AreaOf(*full), small = AreaOf(*clone);
    _originScreenRect = AsFractions(origin, screen);
    _cloneScreenRect = AsFractions(small, screen);

    // The middle of the display lies at the same place of both.
    _cloneViewerRatio = screen.x / OriginWidth;
    // With areas 1280 and 720 wide that begin at -640 and -360, x is -360 + 0.5 * 720 = 0. The
    // lower limit of 1 keeps an empty area from dividing by zero.
    _cloneViewerPos = Vec3(small.Min() - origin.Min() / glm::max(origin.Size(), Vec2(1)) * small.Size(), 0);
    _cloneViewer->Place().SetLocalScale(Vec3(_cloneViewerRatio));
    _cloneViewer->Place().SetLocalPosition(_cloneViewerPos);

    _touchBox->SetAnchor(&clone->Object());
    // The marker has the shape of the visible part, as wide as the display and as high as the
    // large area, scaled to the small one's height: 720 by 720 becomes 405 by 405 at a height of
    // 405.
    _viewRect->SetDimensions(static_cast<int>(screen.x / std::max(1.0f, origin.Height) * small.Height),
                             static_cast<int>(small.Height));
    UIUtility::UpdateAnchors(&_viewRect->Object());
    if (_originArea) {
        const Vec2 size(screen.x, screen.y - small.Height);
        _originArea->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
        // Puts the lower left corner on that of the large area, wherever the pivot is.
        _originArea->Place().SetLocalPosition(Vec3(origin.Min() + size * _originArea->PivotOffset(), 0));
        UIUtility::UpdateAnchors(&_originArea->Object());
    }
}

// The finger on the small screen becomes one at the same point of the large screen, which moves so far that this point
// can be seen.
void CloneGroup::FollowTouch(Touch& touch) {
    if (!IsOpened() || !_touchBox || !_dragBox || !_viewRect)
        return;
    const auto isOwn = [this](const engine::SceneObject* object) {
        return object == &_touchBox->Object() || object == &_dragBox->Object();
    };
    if (!touch.IsDown && !touch.Pressed)
        return;
    // A touch that pressed something else first is not taken up. One that is followed stays so
    // while it holds something, even when the finger leaves the small screen.
    if (isOwn(touch.Current) && (!touch.Pressed || isOwn(touch.Pressed)))
        _touch = &touch;
    else if (&touch == _touch && !touch.Pressed)
        _touch = nullptr;
    const engine::ui::UiCamera* camera = TouchRouter::CurrentCamera;
    if (&touch != _touch || !camera)
        return;

    const float ratioBefore = _currentRatio;
    bool isNewPress = false;
    if (touch.IsDown) {
        // Contact in the frame before means the same press goes on: 100 then 101 continues, 100
        // then 102 starts anew.
        isNewPress = _touchedFrame < engine::Time::Frame - 1;
        _touchedFrame = engine::Time::Frame;
        const Vec2 place = TouchRouter::ScreenToLocal(touch.Position, _touchBox->Place());
        // Brings the middle of the marker under the finger, as far as the box allows.
        RefreshViewRect(place.x - static_cast<float>(_viewRect->Width()) / 2);
    }
    const engine::Rect pixels = camera->PixelRect();
    const Vec2 onClone = ((touch.Position - pixels.Min()) / pixels.Size() - _cloneScreenRect.Min()) /
                         glm::max(_cloneScreenRect.Size(), Vec2(0.001f));
    // The screen has slid left by the ratio: 0.75 of the small one, at a ratio of 0.4375, is seen
    // at 0.3125 of the large area.
    const Vec2 onOrigin = onClone - Vec2(_currentRatio, 0);
    const Vec2 position = pixels.At(_originScreenRect.At(onOrigin));

    const auto* root = engine::ui::UiRoot::Of(Object());
    // How far the screen slid under the finger in this call, turned from interface units into
    // pixels. A drag has to count this way too.
    const float moved = OriginWidth * (_currentRatio - ratioBefore) / (root ? root->PixelSizeAdjustment() : 1);
    // A new press has no way behind it; the jump to the mapped point would count as a drag.
    touch.Delta = isNewPress ? Vec2(0) : position - touch.LastPosition + Vec2(moved, 0);
    touch.Position = touch.LastPosition = position;
    // What was hit so far belongs to the small screen, so the touch is cast again at its new
    // point.
    TouchRouter::Raycast(touch);
}
