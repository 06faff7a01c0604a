/*
 * Keeps a frozen screen and a status bar up while the client connects. Enabling it starts the
 * capture and reports Open; nothing here ends it until Connected changes the bar and starts Close,
 * which waits for the terrain before it fades.
 */
#include "uikit/curtains/ReconnectLoadingCurtain.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "text/T.h"
#include "uikit/PresetColor.h"

using L10N::T;

REFLECT(ReconnectLoadingCurtain::StatusInfo, Parent, Bg, Label)
REFLECT_COMPONENT(ReconnectLoadingCurtain, FrozenScreenCurtain, FIELDS(_statusBar, _loadingIcon), CALLS())

void ReconnectLoadingCurtain::OnEnable() {
    FreezeScreen();
    SetState(LoadingState::Open);
    // Set at once, so that the colour change begins from here even if an earlier showing left the
    // bar in ConnectedColor.
    if (_statusBar.Bg)
        _statusBar.Bg->SetColor(PresetColor::TryConnectColor);
    SetStatusBar(T::_("게임 서버와 연결 중 입니다"), PresetColor::ConnectingColor);
}

void ReconnectLoadingCurtain::SetStatusBar(std::string_view text, const engine::Color& color) {
    constexpr float ChangeTime = 0.5f;
    if (_statusBar.Label)
        _statusBar.Label->SetText(text);
    if (_statusBar.Bg)
        engine::ui::TweenColor::Begin(_statusBar.Bg->Object(), ChangeTime, color);
}

void ReconnectLoadingCurtain::Connected() {
    SetStatusBar(T::_("게임 서버와 연결 되었습니다"), PresetColor::ConnectedColor);
    StartRoutine(Close());
}

engine::Routine ReconnectLoadingCurtain::Close() {
    if (_loadingIcon)
        _loadingIcon->SetActive(true);
    co_await WaitForChunkLoading();
    // After a failed wait the state stays Open and the curtain keeps covering the screen.
    if (IsChunkLoadFailed)
        co_return;
    if (_loadingIcon)
        _loadingIcon->SetActive(false);
    co_await FadeAway();
}
