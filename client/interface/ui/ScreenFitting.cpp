// How the interface fits the player's screen: the part of UIManager that knows sizes.

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/Device.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UiRoot.h"
#include "render/MainCamera.h"
#include "ui/CloneGroup.h"
#include "ui/UIManager.h"
#include "ui/UIRootAnchor.h"
#include "ui/UIRootResizer.h"

using engine::Ref;
using engine::SceneObject;
using engine::ui::Panel;
using engine::ui::RectBase;
using engine::ui::UiRoot;

namespace {
constexpr int ScreenWidthInClone = 1280;  // screens that are made for landscape alone keep this width in portrait

struct Insets {
    int Left, Bottom, Right, Top;
};

void Reset(UIBase::AnchorType type, const Insets& insets) {
    UIRootAnchor::Reset(type, insets.Left, insets.Bottom, insets.Right, insets.Top);
}
}

void UIManager::AddOnScreenResized(engine::Component& owner, std::function<void()> func) {
    // Runs once right away, so that the owner fits the present size, and has to come before the
    // function is moved into the event.
    func();
    ScreenResized.Add(owner, std::move(func));
}

// Before there is a UIManager the title's root counts. It may be null, and then width and height
// fall back to _uiSize.
static const UiRoot* Root() {
    return UIManager::HasInstance() ? UIManager::Instance()->UIRoot() : UIRootResizer::TitleRoot();
}

int UIManager::ScreenWidth() {
    const UiRoot* root = Root();
    return root ? static_cast<int>(std::lround(root->Screen().Width)) : _uiSize;
}

int UIManager::ScreenHeight() {
    const UiRoot* root = Root();
    return root ? root->ActiveHeight() : _uiSize;
}

int UIManager::SafeWidth() {
    // SafeArea holds shares of the screen: 0.75 of 1280 gives 960.
    return static_cast<int>(static_cast<float>(ScreenWidth()) * SafeArea.Width);
}

int UIManager::SafeHeight() {
    return static_cast<int>(static_cast<float>(ScreenHeight()) * SafeArea.Height);
}

void UIManager::SetUISize(int size) {
    // The exchange stands first so that the size is stored even without an instance. The same size
    // again changes nothing.
    if (std::exchange(_uiSize, size) != size && HasInstance())
        Instance()->OnScreenResize();
}

void UIManager::OnScreenResize() {
    IsPortrait = UIRootResizer::IsScreenUpright();
    // A function and not a number, so whoever asks gets the width of that moment, also after the
    // fitting that is still to come.
    MainCamera::UIWidth = [] { return static_cast<float>(ScreenWidth()); };
    StartRoutine(FitScreen());
}

// The interface is not seen while it changes its shape.
engine::Routine UIManager::FitScreen() {
    const Ref<UiRoot> root = UIRoot();
    if (!root)
        co_return;
    const Ref<Panel> panel = root->Object().Get<Panel>();
    // The call that first sets _isInitScreenSize leaves the panel visible; later ones hide it
    // until the root fits.
    if (panel)
        panel->SetAlpha(std::exchange(_isInitScreenSize, true) ? 0 : 1);
    co_await UIRootResizer::Fit(root, _uiSize);
    // Tested again, since the panel may have gone during the wait.
    if (panel)
        panel->SetAlpha(1);
    ScreenSizeChanged();
}

void UIManager::ScreenSizeChanged() {
    using enum UIBase::AnchorType;
    if (UIBase::IsLockScreenOrientation())
        UIBase::CloseAllUI();
    const int width = ScreenWidth();
    const int height = ScreenHeight();
    SafeArea = UIRootResizer::SafeArea();
    const auto share = [](int length, float part) { return static_cast<int>(static_cast<float>(length) * part); };
    // Right and top are what remains beyond the safe area: if it runs from 0.0625 to 0.9375 of
    // 1280, both sides lose 80.
    const Insets safe{share(width, SafeArea.X), share(height, SafeArea.Y), share(width, 1 - SafeArea.Right()),
                      share(height, 1 - SafeArea.Top())};

    // All get the plain safe area first. In portrait, three of them are then set anew.
    for (const auto type : {Default, Base, Fullscreen, CloneFullscreen, Clone})
        Reset(type, safe);
    if (IsPortrait) {
        const auto* clone = FindScript<CloneGroup>();
        const int foot = safe.Bottom + BottomMenuHeight;
        const int between = clone ? clone->BetweenMargin() : 0;
        // A screen made for landscape is shown whole above its reduced copy: both share the height.
        const int free = height - foot - between - safe.Top;
        const int safeWidth = width - safe.Left - safe.Right;
        // The heights relate like the widths, so that the copy keeps the shape of the original.
        // With 1000 free and a safe width of 720 the copy gets 1000 * 720 / 2000 = 360 and the
        // original 640, and 360 / 640 equals 720 / 1280.
        const int copyHeight = free * safeWidth / (safeWidth + ScreenWidthInClone);
        Reset(Fullscreen, {safe.Left, foot, safe.Right, safe.Top});
        // The right inset turns negative on a narrow screen, for example 720 - 0 - 1280 = -560:
        // the area reaches beyond the edge to keep its full width.
        Reset(CloneFullscreen,
              {safe.Left, foot + between + copyHeight, width - safe.Left - ScreenWidthInClone, safe.Top});
        Reset(Clone, {safe.Left, foot, safe.Right, height - foot - copyHeight});
    }
    // Anchors come before the event, so that listeners find the new layout in place.
    RefreshAllUIAnchors();
    ScreenResized();
}

void UIManager::RefreshAllUIAnchors() {
    if (!UIRoot())
        return;
    UIRootAnchor::UpdateAndResetRootAnchors();
    // Collected before anything is called, because a receiver may make or destroy objects. Those
    // destroyed meanwhile are skipped below.
    std::vector<Ref<SceneObject>> objects;
    UIRoot()->Object().Visit(
        [&](const SceneObject& object) { objects.emplace_back(const_cast<SceneObject*>(&object)); });
    for (const Ref<SceneObject>& object : objects) {
        if (!object)
            continue;
        // The object's own rectangle is updated first, so its receiver can measure it.
        if (auto* rect = object->Get<RectBase>())
            rect->UpdateAnchors();
        if (auto* receiver = object->Get<IScreenResizeReceiver>())
            receiver->OnChangeScreenSize();
    }
}
