/*
 * Follows the shape of the screen for the title's interface. Resize notes the orientation and the
 * safe area at once. A routine then sets the size of the root, waits a frame, updates the anchors
 * and only after that tells the listeners of ScreenResized.
 */
#include "ui/UIRootResizer.h"

#include <cmath>

#include "core/DeviceInfo.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Device.h"
#include "engine/routines/Routine.h"
#include "engine/ui/RectBase.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiRoot.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(UIRootResizer, engine::Component, FIELDS(), CALLS())

bool UIRootResizer::IsScreenUpright() {
    const engine::Device& screen = engine::Device::Current();
    return screen.Width() < screen.Height();
}

engine::Rect UIRootResizer::SafeArea() {
    const engine::Rect& safe = DeviceInfo::SafeRect;
    // Upright, the axes change places: {0.05, 0, 0.9, 1} becomes {0, 0.05, 1, 0.9}.
    return UIManager::IsPortrait ? engine::Rect{safe.Y, safe.X, safe.Height, safe.Width} : safe;
}

engine::ui::UiRoot* UIRootResizer::TitleRoot() {
    return _root;
}

void UIRootResizer::OnCreate() {
    _root = Object().Get<engine::ui::UiRoot>();
    engine::ui::TouchRouter::ScreenResized.Add(*this, &UIRootResizer::Resize);
    Resize();
}

void UIRootResizer::Resize() {
    // Set first, because SafeArea() reads it.
    UIManager::IsPortrait = IsScreenUpright();
    UIManager::SafeArea = SafeArea();
    if (_root)
        StartRoutine(FitTitle());
}

engine::Routine UIRootResizer::FitTitle() {
    constexpr int LongSide = 1280;
    co_await Fit(_root, LongSide);
    engine::ui::UpdateAnchorsBelow(Object());
    UIManager::ScreenResized();
}

engine::Routine UIRootResizer::Fit(engine::Ref<engine::ui::UiRoot> root, int longSide) {
    // IsPortrait may be ahead of the device; a size set before the two agree would have the wrong
    // shape.
    while (IsScreenUpright() != UIManager::IsPortrait)
        co_await engine::NextFrame();
    // A long side of 1280 gives 720, as on a 16:9 screen.
    const int shortSide = static_cast<int>(std::lround(static_cast<float>(longSide) * 0.5625f));
    if (root)
        root->SetManualSize(UIManager::IsPortrait ? shortSide : longSide, UIManager::IsPortrait ? longSide : shortSide);
    co_await engine::NextFrame();
}
