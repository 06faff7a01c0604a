/*
 * Drives a curtain with a status bar through one reconnection. Enabling it sets the state to Open
 * and blends the bar to the connecting colour; Connected blends it to the connected colour and
 * starts a routine that fades the curtain out and then closes it.
 */
#include "uikit/ReconnectLoadingCurtain.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "ui/text/T.h"
#include "uikit/PresetColor.h"

using L10N::T;

REFLECT(ReconnectLoadingCurtain::StatusInfo, Bg, Label)
REFLECT_COMPONENT(ReconnectLoadingCurtain, LoadingCurtainBase, FIELDS(_statusBar), CALLS())

void ReconnectLoadingCurtain::OnEnable() {
    if (Widget())
        Widget()->SetAlpha(1);
    // Set at once, while SetStatusBar below takes half a second to reach its colour.
    if (_statusBar.Bg)
        _statusBar.Bg->SetColor(PresetColor::TryConnectColor);
    SetState(LoadingState::Open);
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
    StartRoutine(CloseCurtain());
}

engine::Routine ReconnectLoadingCurtain::CloseCurtain() {
    SetState(LoadingState::Closing);
    co_await Fadeout();
    // Closed has to wait for the fade, since LoadingCurtainGroup hides itself on that state and
    // would cut it short.
    SetState(LoadingState::Closed);
}
