/*
 * Adapts objects to portrait and back. The base listens for screen resizes and calls Apply when
 * the orientation differs from the last one it saw; the subclasses switch objects on and off,
 * exchange anchor settings or shift a position. The last two change values in place, so each keeps
 * a flag that stops the same change from being made twice.
 */
#include "uikit/PortraitMode.h"

#include <cmath>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/render/Camera.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(PortraitModeActiveController, engine::Component, FIELDS(_onlyLandscape, _onlyPortrait), CALLS())
REFLECT_COMPONENT(PortraitModeAnchor, engine::Component,
                  FIELDS(_uiCamera, _container, _side, _runOnlyOnce, _relativeOffset, _pixelOffset), CALLS())
REFLECT_COMPONENT(PortraitModePositionChanger, engine::Component, FIELDS(_offset), CALLS())

using engine::Vec2;
using engine::Vec3;
using engine::ui::EdgeAnchor;
using engine::ui::Widget;

void PortraitMode::OnCreate() {
    UIManager::AddOnScreenResized(*this, [this] {
        // _isPortrait is empty until the first resize, and empty differs from both true and false,
        // so that first one always reaches Apply.
        if (_isPortrait != UIManager::IsPortrait)
            Apply(*(_isPortrait = UIManager::IsPortrait));
    });
}

void PortraitModeActiveController::Apply(bool isPortrait) {
    for (engine::SceneObject* object : _onlyLandscape)
        if (object)
            object->SetActive(!isPortrait);
    for (engine::SceneObject* object : _onlyPortrait)
        if (object)
            object->SetActive(isPortrait);
}

void PortraitModeAnchor::Apply(bool isPortrait) {
    auto* anchor = Object().Get<EdgeAnchor>();
    // The flag starts as false, so a first call for landscape leaves the anchor as it was set up.
    if (!anchor || std::exchange(_isExchanged, isPortrait) == isPortrait)
        return;
    // Swapping keeps the settings not in use here, so the same lines serve both directions;
    // running them twice for one orientation would undo the change.
    std::swap(_uiCamera, anchor->Camera);
    std::swap(_container, anchor->Container);
    std::swap(_side, anchor->Side);
    std::swap(_runOnlyOnce, anchor->RunOnlyOnce);
    std::swap(_relativeOffset, anchor->RelativeOffset);
    std::swap(_pixelOffset, anchor->PixelOffset);
    // Switched on and updated at once, so the new settings take effect even if the anchor had been
    // off.
    anchor->SetEnabled(true);
    anchor->Update();
}

void PortraitModePositionChanger::Apply(bool isPortrait) {
    if (std::exchange(_isMoved, isPortrait) == isPortrait)
        return;
    // An offset of (0, -30) lowers the object by 30 in portrait, and its negative lifts it back in
    // landscape.
    const Vec2 way = isPortrait ? _offset : -_offset;
    if (auto* widget = Object().Get<Widget>(); widget && widget->IsAnchored()) {
        // Rounding to nearest treats plus and minus alike, so going there and back leaves no
        // drift: 2.6 moves by 3, then by -3.
        const int x = static_cast<int>(std::nearbyint(way.x)), y = static_cast<int>(std::nearbyint(way.y));
        // Opposite sides get the same shift, which moves the widget without changing its size.
        widget->Anchor.Left.Absolute += x;
        widget->Anchor.Right.Absolute += x;
        widget->Anchor.Bottom.Absolute += y;
        widget->Anchor.Top.Absolute += y;
        widget->UpdateAnchors();
    } else if (auto* anchor = Object().Get<EdgeAnchor>()) {
        anchor->PixelOffset += way;
        anchor->SetEnabled(true);
        anchor->Update();
    } else {
        Place().SetLocalPosition(Place().LocalPosition() + Vec3(way, 0));
    }
}
