/*
 * Converts the height of the on-screen keyboard from pixels to interface units and signals it when
 * it changes.
 */
#include "input/KeyboardHeightChecker.h"

#include <algorithm>
#include <utility>

#include "engine/input/FrameInput.h"
#include "engine/render/Device.h"
#include "ui/UIManager.h"

engine::Signal<int> KeyboardHeightChecker::KeyboardHeightUpdated;

void KeyboardHeightChecker::Check() {
    const float covered = engine::CurrentInput().ScreenKeyboardHeight;
    const auto pixels = static_cast<float>(std::max(1, engine::Device::Current().Height()));
    // With an interface 720 high on a device of 1440 pixels, 480 covered pixels give 100 + 240 =
    // 340. The max above prevents a division by zero.
    const int height = Margin + static_cast<int>(static_cast<float>(UIManager::ScreenHeight()) * covered / pixels);
    if (std::exchange(_height, height) != height)
        KeyboardHeightUpdated(height);
}
