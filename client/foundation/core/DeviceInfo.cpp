/*
 * Works out from the platform's screen data at which size the game is drawn. Init fills the shared
 * static fields, size and density first, because the default resolution is calculated from both;
 * it only stores that default and doesn't apply it. ChangeResolution derives the drawn size, and
 * SetPortraitOrientation passes it on to the platform.
 */
#include "core/DeviceInfo.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/app/Platform.h"
#include "engine/render/Device.h"
#include "engine/text/Concat.h"

void DeviceInfo::Init() {
    const engine::Platform& platform = engine::Platform::Current();
    // Size and safe area are kept once both sides are known; a further Init renews only the values
    // below.
    if (FullScreenSize.x == 0 || FullScreenSize.y == 0) {
        const auto [shorter, longer] = std::minmax(platform.ScreenWidth, platform.ScreenHeight);
        FullScreenSize = {longer, shorter};
        SafeRect = platform.SafeArea;
    }
    // The lower bound also keeps DeviceInch() from dividing by zero.
    Dpi = std::max(platform.Dpi, 96.0f);
    AspectRatio = static_cast<float>(FullScreenSize.x) / static_cast<float>(std::max(FullScreenSize.y, 1));
    DefaultResolution = CalcDefaultResolution();
}

float DeviceInfo::DeviceInch() {
    return std::hypot(static_cast<float>(FullScreenSize.x), static_cast<float>(FullScreenSize.y)) / Dpi;
}

bool DeviceInfo::IsLowResolutionAllowed() {
    return FullScreenSize.x > 1280 && FullScreenSize.y > 720;
}

// Only dense screens are drawn smaller, and never below the least height.
DeviceInfo::Resolution DeviceInfo::CalcDefaultResolution() {
    const float height = static_cast<float>(FullScreenSize.y);
    // A height of 1080 divided by 1.5 is 720 and just passes; 1079 stays at High.
    if (Dpi < 324 || height / GetScreenSizeRatio(Resolution::Medium) < MinScreeinHeight)
        return Resolution::High;
    // Low halves the picture, so it takes a height of at least 1440 as well as more than 480 dpi.
    if (Dpi <= 480 || height / GetScreenSizeRatio(Resolution::Low) < MinScreeinHeight)
        return Resolution::Medium;
    return IsLowResolutionAllowed() ? Resolution::Low : Resolution::Medium;
}

float DeviceInfo::GetScreenSizeRatio(Resolution resolution) {
    switch (resolution) {
        case Resolution::High:
            return 1;
        case Resolution::Medium:
            return 1.5f;
        case Resolution::Low:
            return 2;
    }
    throw std::invalid_argument(
        engine::Concat("Resolution must be one of high/medium/low: ", static_cast<int>(resolution)));
}

Point2 DeviceInfo::TransferScreenSize(Point2 size, float ratio) {
    const auto transfer = [ratio](int side) {
        // The cast drops the fraction, then an odd side grows by one: 1242 at ratio 2 gives 621,
        // drawn as 622.
        const int drawn = static_cast<int>(static_cast<float>(side) / ratio);
        return drawn + drawn % 2;  // pictures have even sides
    };
    return {transfer(size.x), transfer(size.y)};
}

void DeviceInfo::ChangeResolution(Resolution resolution) {
    // Starts from the full size each time, so repeated changes don't add up.
    CurrentScreenSize = TransferScreenSize(FullScreenSize, GetScreenSizeRatio(resolution));
    SetPortraitOrientation();
}

void DeviceInfo::SetPortraitOrientation() {
    engine::Platform& platform = engine::Platform::Current();
    const engine::Device& device = engine::Device::Current();
    // CurrentScreenSize has its longer side first, so the sides are swapped while the device is
    // higher than wide.
    if (device.Width() < device.Height())
        platform.SetDrawingSize(CurrentScreenSize.y, CurrentScreenSize.x);
    else
        platform.SetDrawingSize(CurrentScreenSize.x, CurrentScreenSize.y);
}
