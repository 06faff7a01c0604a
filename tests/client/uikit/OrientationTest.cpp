/*
 * Tests which screen orientations the controller allows the device as the target orientation and
 * the rotation locks change. Free rotation is narrowed by a lock to the shape the screen has now,
 * and a fixed target stays in force whether or not a lock is held.
 */
#include "uikit/OrientationController.h"

#include "engine/render/NullDevice.h"
#include "start/GameManager.h"
#include "tests/support/TestApp.h"

namespace {

using engine::AllowedOrientations;
using engine::ScreenOrientation;
using Orientation = OrientationController::Orientation;
using RotationLock = OrientationController::RotationLock;

constexpr AllowedOrientations Lying{false, true, true, false};
constexpr AllowedOrientations Upright{true, false, false, true};
constexpr AllowedOrientations Any{};

TEST(Orientation, TurnsFreelyUnlessSomethingNeedsItsShape) {
    // Taller than wide, which is why a lock under AutoRotation allows Upright.
    engine::NullDevice screen(720, 1280);
    TestApp app;
    engine::Platform::Use(nullptr);
    engine::Platform& device = engine::Platform::Current();
    GameManager::Create("GameManager");

    OrientationController::SetTargetOrientation(Orientation::AutoRotation, true);
    EXPECT_EQ(device.Allowed, Any);
    OrientationController::LockRotation(RotationLock::UI);
    OrientationController::LockRotation(RotationLock::Battle);
    EXPECT_EQ(device.Allowed, Upright);
    OrientationController::UnlockRotation(RotationLock::UI);
    // Locks are kept per reason: Battle still holds, so releasing UI changes nothing yet.
    EXPECT_EQ(device.Allowed, Upright);
    OrientationController::UnlockRotation(RotationLock::Battle);
    EXPECT_EQ(device.Allowed, Any);

    OrientationController::SetTargetOrientation(Orientation::Landscape, true);
    EXPECT_EQ(device.Allowed, Lying);
    OrientationController::LockRotation(RotationLock::Battle);
    EXPECT_EQ(device.Allowed, Lying);
    // The controller is driven by static calls, so its target and the Battle lock would otherwise
    // outlast this test.
    OrientationController::Reset();
}
}
