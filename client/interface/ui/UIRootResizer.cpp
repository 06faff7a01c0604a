#include "ui/UIRootResizer.h"

#include <cmath>

#include "core/DeviceInfo.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Device.h"
#include "engine/routines/Routine.h"
#include "engine/ui/RectBase.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiRoot.h"

REFLECT_COMPONENT(UIRootResizer, engine::Component, FIELDS(), CALLS())

engine::Signal<> UIRootResizer::ScreenResized;

namespace {
constexpr int LongSide = 1280;
constexpr int ShortSide = 720;
}

bool UIRootResizer::IsScreenUpright() {
    const engine::Device& screen = engine::Device::Current();
    return screen.Width() < screen.Height();
}

engine::Rect UIRootResizer::GetSafeRect() {
    const engine::Rect& safe = DeviceInfo::SafeRect;
    return IsPortrait ? engine::Rect{safe.Y, safe.X, safe.Height, safe.Width} : safe;
}

void UIRootResizer::AddOnScreenResized(engine::Component& owner, std::function<void()> func) {
    func();
    ScreenResized.Add(owner, std::move(func));
}

void UIRootResizer::OnCreate() {
    engine::ui::TouchRouter::ScreenResized.Add(*this, &UIRootResizer::Resize);
    Resize();
}

void UIRootResizer::Resize() {
    IsPortrait = IsScreenUpright();
    StartRoutine(Fit());
}

engine::Routine UIRootResizer::Fit() {
    auto* root = Object().Get<engine::ui::UiRoot>();
    if (!root)
        co_return;
    while (IsScreenUpright() != IsPortrait)
        co_await engine::NextFrame();
    root->SetManualSize(IsPortrait ? ShortSide : LongSide, IsPortrait ? LongSide : ShortSide);
    ScreenHeight = root->ActiveHeight();
    ScreenWidth = static_cast<int>(std::lround(root->Screen().Width));
    co_await engine::NextFrame();
    engine::ui::UpdateAnchorsBelow(Object());
    ScreenResized();
}
