#pragma once

#include "engine/app/Platform.h"
#include "engine/types/Reflected.h"

namespace engine {
class Routine;
}

// Which ways the screen may turn: what the player chose, held to the present shape while something needs that.
class OrientationController {
public:
    enum class Orientation { Landscape, Portrait, AutoRotation };
    REFLECTED_MEMBER_ENUM(Orientation)
    enum class RotationLock { None = 0, Loading = 1, UI = 2, Battle = 4 };

    // The player's choice from the settings.
    static void SetTargetOrientation(Orientation orientation, bool update);

    // Turns the screen to `screenOrientation` if the rule allows it; none takes the way in which the device is held.
    static void SetOrientation(Orientation orientation,
                               engine::ScreenOrientation screenOrientation = engine::ScreenOrientation::None);
    static void SetAvoidPortrait(bool avoid);

    static void LockRotation(RotationLock lock);
    static void UnlockRotation(RotationLock lock);
    static void Reset();

private:
    static engine::Routine Turn(Orientation rule, engine::ScreenOrientation screenOrientation);
    static void SetAutorotateProperty(Orientation orientation);
    static void OnRotationLockChanged();

    static inline int _rotationLock = 0;  // of RotationLock
    static inline Orientation _orientation = Orientation::Landscape;
    static inline Orientation _targetOrientation = Orientation::Landscape;
    static inline bool _avoidPortrait = false;
};
