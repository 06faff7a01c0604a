#pragma once

#include "core/Point2.h"
#include "engine/math/Rect.h"

// The device's screen, and the size at which the game is drawn on it.
class DeviceInfo {
public:
    enum class Resolution { High, Medium, Low };

    static constexpr int MinScreeinHeight = 720;  // of a reduced picture

    static inline Resolution DefaultResolution = Resolution::High;
    static inline Point2 FullScreenSize;  // pixels, the longer side first
    static inline engine::Rect SafeRect{0, 0, 1, 1};
    static inline Point2 CurrentScreenSize;  // as drawn, likewise; 0 until a resolution was chosen
    static inline float Dpi = 96;
    static inline float AspectRatio = 1;

    static void Init();
    static float DeviceInch();  // the diagonal
    static bool IsLowResolutionAllowed();
    static float GetScreenSizeRatio(Resolution resolution);  // throws for anything else
    static void ChangeResolution(Resolution resolution);
    static void SetPortraitOrientation();  // draws at the chosen size again after the device was turned
    static Point2 TransferScreenSize(Point2 size, float ratio);

private:
    static Resolution CalcDefaultResolution();
};
