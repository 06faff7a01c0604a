/*
 * Turns a rule (landscape, portrait or free) into an actual screen orientation and a set of
 * allowed ones. SetOrientation drops repeats, picks the orientation and starts Turn on the
 * session's keeper, which first turns the screen and then sets what is allowed. Locks are bits
 * kept beside the rule: while one is set and the rule is free, the screen is held to its present
 * shape. The state is static, so all callers share one rule and one set of locks.
 */
#include "uikit/OrientationController.h"

#include <utility>

#include "core/Session.h"
#include "engine/objects/Component.h"
#include "engine/render/Device.h"
#include "engine/routines/Routine.h"
#include "engine/types/Reflect.h"

using engine::AllowedOrientations;
using engine::DeviceOrientation;
using engine::Platform;
using engine::ScreenOrientation;

REFLECT_MEMBER_ENUM(OrientationController, Orientation, Landscape, Portrait, AutoRotation)

namespace {
bool IsOnIos() {
    return Platform::Current().Is == Platform::Kind::Ios;
}

ScreenOrientation HeldOrientation() {
    const Platform& device = Platform::Current();
    switch (device.HeldAs) {
        case DeviceOrientation::Portrait:
            return ScreenOrientation::Portrait;
        case DeviceOrientation::PortraitUpsideDown:
            return ScreenOrientation::PortraitUpsideDown;
        case DeviceOrientation::LandscapeLeft:
            return ScreenOrientation::LandscapeLeft;
        case DeviceOrientation::LandscapeRight:
            return ScreenOrientation::LandscapeRight;
        case DeviceOrientation::FaceUp:
        case DeviceOrientation::FaceDown:
            // A device that lies flat says nothing about up or down, so the screen keeps the
            // orientation it has.
            return device.Orientation;
        default:
            return ScreenOrientation::None;
    }
}
}

void OrientationController::SetTargetOrientation(Orientation orientation, bool update) {
    _targetOrientation = orientation;
    if (update)
        SetOrientation(_targetOrientation);
}

void OrientationController::SetOrientation(Orientation orientation, ScreenOrientation screen) {
    // Swapped before the comparison below, so _orientation holds the rule in force, while
    // _targetOrientation keeps the Portrait that was asked for.
    if (orientation == Orientation::Portrait && _avoidPortrait && IsOnIos())
        orientation = Orientation::AutoRotation;
    if (std::exchange(_orientation, orientation) == orientation)
        return;
    // This can still yield None. A fixed rule then falls back to LandscapeLeft or Portrait below;
    // the free rule passes None on, and Turn leaves the screen as it is.
    if (screen == ScreenOrientation::None)
        screen = HeldOrientation();
    // Of the two landscape ways only the right one has to be asked for: a device held upright gets
    // LandscapeLeft, one held LandscapeRight stays so.
    if (orientation == Orientation::Landscape && screen != ScreenOrientation::LandscapeRight)
        screen = ScreenOrientation::LandscapeLeft;
    else if (orientation == Orientation::Portrait && screen != ScreenOrientation::PortraitUpsideDown)
        screen = ScreenOrientation::Portrait;
    if (Session::Keeper())
        Session::Keeper()->StartRoutine(Turn(orientation, screen));  // goes on while scenes change
}

// That device turns only between frames.
engine::Routine OrientationController::Turn(Orientation rule, ScreenOrientation screen) {
    if (IsOnIos())
        co_await engine::EndOfFrame();
    if (screen != ScreenOrientation::None)
        Platform::Current().SetOrientation(screen);
    if (IsOnIos())
        co_await engine::EndOfFrame();
    SetAutorotateProperty(rule);
    // The line above has just allowed all that the rule allows, so a lock taken earlier must
    // narrow it again.
    if (_rotationLock != 0)
        OnRotationLockChanged();
}

void OrientationController::SetAutorotateProperty(Orientation orientation) {
    const bool upright = orientation != Orientation::Landscape;
    const bool lying = orientation != Orientation::Portrait;
    Platform::Current().SetOrientation(ScreenOrientation::AutoRotation);
    // Landscape gives {false, true, true, false}, Portrait the reverse, and AutoRotation four
    // times true.
    Platform::Current().Allow({upright, lying, lying, upright});
}

void OrientationController::SetAvoidPortrait(bool avoid) {
    // The order matters: under a landscape rule the new flag is still stored for later, though
    // nothing turns now.
    if (!IsOnIos() || std::exchange(_avoidPortrait, avoid) == avoid || _orientation == Orientation::Landscape)
        return;
    SetOrientation(_targetOrientation);
}

void OrientationController::LockRotation(RotationLock lock) {
    // Locks are bits, not counts: Loading and Battle make 5, and releasing Loading leaves 4, which
    // still holds. Taking one lock twice needs only one release.
    _rotationLock |= static_cast<int>(lock);
    OnRotationLockChanged();
}

void OrientationController::UnlockRotation(RotationLock lock) {
    _rotationLock &= ~static_cast<int>(lock);
    OnRotationLockChanged();
}

void OrientationController::Reset() {
    _rotationLock = 0;
    SetOrientation(_targetOrientation);
}

void OrientationController::OnRotationLockChanged() {
    if (Session::IsPrologueMode() || _orientation != Orientation::AutoRotation)
        return;
    const engine::Device& screen = engine::Device::Current();
    // A screen of 1080 by 1920 is held to portrait; equal sides count as portrait, too.
    if (_rotationLock == 0)
        SetAutorotateProperty(Orientation::AutoRotation);
    else
        SetAutorotateProperty(screen.Height() >= screen.Width() ? Orientation::Portrait : Orientation::Landscape);
}
