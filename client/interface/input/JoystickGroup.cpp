/*
 * Turns a finger's place on the screen into the offset of a knob from a movable centre,
 * _userInitTouchPos. Press sets the centre, Drag recalculates the offset and may pull the centre
 * after the finger, and Release sets the offset to zero and starts the fade. In fixed mode,
 * switched by DrawModeChanged of InputSystem, the centre doesn't follow the finger and a release
 * starts no fade.
 */
#include "input/JoystickGroup.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/UiCamera.h"
#include "engine/ui/Widget.h"
#include "input/InputSystem.h"

using engine::Rect;
using engine::Vec2;
using engine::Vec3;
using engine::ui::TweenAlpha;
using engine::ui::TweenMethod;
using engine::ui::UiCamera;
using engine::ui::Widget;

REFLECT_COMPONENT(JoystickGroup, UIBase,
                  FIELDS(_target, _radius, _followBeginRadius, _followEndRadius, _followSpeed, _visibleMagnitude,
                         _deadZone, _fadeOutAlpha, _fadeOutDelay, _widgetsToFade, _widgetsToCenter,
                         _fixedModeContainer),
                  CALLS())

namespace {
constexpr float FadeInTime = 0.1f, FadeOutTime = 0.5f;
constexpr float CombatFadeTime = 0.5f;

Vec3 Limited(const Vec3& vector, float length) {
    // (30, 40, 0) is 50 long; with a limit of 40 it is scaled by 0.8 to (24, 32, 0). A zero vector
    // is returned as it is, with no division by its length.
    const float now = glm::length(vector);
    return now > length ? vector * (length / now) : vector;
}
}

void JoystickGroup::OnFirstFrame() {
    for (Widget* widget : _widgetsToFade)
        widget->SetAlpha(0);
    if (_fixedModeContainer)
        _fixedModeContainer->Object().SetActive(false);
    InputSystem::Instance().DrawModeChanged.Add(*this, &JoystickGroup::SetFixedMode);
}

Vec3 JoystickGroup::ToInterface(Vec2 screenPos) const {
    const UiCamera* camera = UiCamera::ForLayer(Object().Layer());
    // Without a camera the centre itself is the answer, so Drag gets a delta of zero.
    return camera ? Vec3(Vec2(camera->Ray(screenPos).Origin), 0) : _userInitTouchPos;
}

void JoystickGroup::MoveTo(const Vec3& place) {
    _userInitTouchPos = place;
    for (engine::SceneObject* part : _widgetsToCenter)
        part->Place().SetPosition(place);
}

void JoystickGroup::Press(Vec2 screenPos) {
    if (!_target)
        return;
    _pressed = true;
    MoveTo(_fixedMode && _fixedModeContainer ? _fixedModeContainer->Place().Position() : ToInterface(screenPos));
}

void JoystickGroup::Drag(Vec2 screenPos) {
    if (!_target)
        return;
    const Vec3 delta = ToInterface(screenPos) - _userInitTouchPos;
    engine::Transform& knob = _target->Place();
    // Placed in world coordinates first, because the radii are compared with the local position
    // that results.
    knob.SetPosition(_userInitTouchPos + delta);
    const float reach = glm::length(knob.LocalPosition());
    if (reach < _deadZone) {
        _position = Vec2(0);
        knob.SetLocalPosition(Vec3(0));
    } else {
        FollowFinger(delta, reach);
        knob.SetLocalPosition(Limited(knob.LocalPosition(), _radius));
        _position = Vec2(knob.LocalPosition());
        // With the defaults, whatever leaves the dead zone of 2 is also beyond the magnitude of 1.
        // A FadeOut that still waits has to be stopped, or it would dim the stick under the
        // finger.
        if (!_isVisible && glm::length(_position) > _visibleMagnitude) {
            _isVisible = true;
            StopAllRoutines();
            for (Widget* widget : _widgetsToFade)
                TweenAlpha::Begin(widget->Object(), FadeInTime, 1).Method = TweenMethod::EaseIn;
        }
    }
    // Once begun, following lasts until the end radius: with radii of 80 and 60 it starts beyond
    // 80 and stops at 60.
    _followBegin &= reach > _followEndRadius;
}

// The further ahead the finger is, the faster.
void JoystickGroup::FollowFinger(const Vec3& delta, float reach) {
    const bool isFar = _followBeginRadius > 0 && reach > _followBeginRadius;
    if (_fixedMode || (!isFar && !_followBegin))
        return;
    // With a begin radius of 80, a reach of 85 gives 0.5, raised to 1; 100 gives 2; 130 gives 5,
    // cut to 3.
    const float hurry = std::clamp((reach - _followBeginRadius) / 10, 1.0f, 3.0f);
    MoveTo(_userInitTouchPos + Utils::Maths::Normalized(delta) * (engine::Time::Delta * _followSpeed * hurry));
    _followBegin = true;
}

void JoystickGroup::Release() {
    // InputVirtualStick may call this in frame after frame; only the first call after a Press does
    // anything, so the fade is not started over.
    if (!std::exchange(_pressed, false))
        return;
    ResetJoystick(!_fixedMode);
}

void JoystickGroup::ResetJoystick(bool fadeOut) {
    _position = Vec2(0);
    if (_target)
        _target->Place().SetPosition(_userInitTouchPos);
    if (fadeOut && IsActive())
        StartRoutine(FadeOut());
}

engine::Routine JoystickGroup::FadeOut() {
    // Cleared before the wait, so that a drag during the delay counts as a new appearance and
    // stops this routine.
    _isVisible = false;
    co_await engine::Seconds(_fadeOutDelay);
    for (Widget* widget : _widgetsToFade)
        if (widget->Alpha() > _fadeOutAlpha)  // a finger that never moved it has not shown it
            TweenAlpha::Begin(widget->Object(), FadeOutTime, _fadeOutAlpha).Method = TweenMethod::EaseOut;
}

void JoystickGroup::SetFixedMode(bool drawMode) {
    _fixedMode = drawMode;
    if (_fixedModeContainer)
        _fixedModeContainer->Object().SetActive(drawMode);
    if (!drawMode) {
        ResetJoystick(true);
        return;
    }
    // A fade that still waits would otherwise dim the widgets after they are lit below.
    StopAllRoutines();
    if (_fixedModeContainer)
        MoveTo(_fixedModeContainer->Place().Position());
    for (Widget* widget : _widgetsToFade)
        TweenAlpha::Begin(widget->Object(), 0, 1);
}

Rect JoystickGroup::GetFixedModeContainerRect() const {
    const UiCamera* camera = UiCamera::ForLayer(Object().Layer());
    if (!_fixedModeContainer || !camera)
        return {};
    // Corners 0 and 2 are taken as opposite ones, which is enough to span the rectangle.
    const auto corners = _fixedModeContainer->WorldCorners();
    return Rect::Between(Vec2(camera->Eye()->WorldToScreen(corners[0])),
                         Vec2(camera->Eye()->WorldToScreen(corners[2])));
}

void JoystickGroup::MakeRoom(bool isFighting) {
    SetVisible(!isFighting, "CombatState", CombatFadeTime);
}
