#include "ui/UIRootResizer.h"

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
    UIManager::IsPortrait = IsScreenUpright();
    UIManager::SafeArea = SafeArea();
    StartRoutine(Fit());
}

engine::Routine UIRootResizer::Fit() {
    constexpr int LongSide = 1280, ShortSide = 720;
    if (!_root)
        co_return;
    while (IsScreenUpright() != UIManager::IsPortrait)
        co_await engine::NextFrame();
    _root->SetManualSize(UIManager::IsPortrait ? ShortSide : LongSide, UIManager::IsPortrait ? LongSide : ShortSide);
    co_await engine::NextFrame();
    engine::ui::UpdateAnchorsBelow(Object());
    UIManager::ScreenResized();
}
