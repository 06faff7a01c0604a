/*
 * Plays effects over the whole screen, each started by enabling its object. OnEnable starts a
 * routine that puts the panels in their first state, begins tweens and waits for the same
 * durations, as the tweens themselves are not awaited. The routine then reports to the guide, a
 * scene message or the prologue manager, and switches its object off, so that enabling it again
 * replays the effect.
 */
#include "prologue/train/PrologueOverlayGroup.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/Widget.h"
#include "prologue/PrologueManager.h"
#include "prologue/guide/PrologueGuideSystem.h"
#include "prologue/train/PrologueTunnelController.h"

using engine::ui::TweenAlpha;
using engine::ui::TweenMethod;
using engine::ui::TweenPosition;

REFLECT_COMPONENT(PrologueOverlayGroup, engine::Component, FIELDS(_tunnelEffect, _whiteOutEffect, _bgmFadeOutDuration),
                  CALLS())
REFLECT_COMPONENT(OverlayTunnelEffect, engine::Component,
                  FIELDS(_beginPos, _endPos, _targetBlackPanelTexture, _targetWhitePanelTexture), CALLS())
REFLECT_MEMBER_ENUM(OverlayFadeInOut, EffectType, FadeIn, FadeOut)
REFLECT_COMPONENT(OverlayFadeInOut, engine::Component,
                  FIELDS(_effectType, _duration, _cover, _onFinish, _finishPrologueAfterEnd), CALLS())

void PrologueOverlayGroup::PlayTunnelEffect() {
    _tunnelEffect->SetActive(true);
}

void PrologueOverlayGroup::PlayWhiteOutEffect() {
    _whiteOutEffect->SetActive(true);
    PrologueManager::Instance()->StopPrologueSounds(_bgmFadeOutDuration);
}

void OverlayTunnelEffect::OnEnable() {
    StartRoutine(Play());
}

engine::Routine OverlayTunnelEffect::Play() {
    // The durations belong to the tunnel controller, which keeps the panels in step with it.
    const PrologueTunnelController::Panels times = PrologueTunnelController::Instance()->PanelTimes();
    engine::ui::Widget &black = *_targetBlackPanelTexture, &white = *_targetWhitePanelTexture;
    // An earlier run leaves both panels at _endPos with alpha 0, so place and opacity are
    // restored.
    black.Place().SetLocalPosition(_beginPos);
    white.Place().SetLocalPosition(_beginPos);
    black.SetAlpha(times.MaxAlphaBlack);
    white.SetAlpha(times.MaxAlphaWhite);
    co_await engine::Seconds(times.PreDelay);
    TweenPosition::Begin(black.Object(), times.EnteringDuration, _endPos);
    co_await engine::Seconds(times.EnteringDuration);
    TweenAlpha::Begin(black.Object(), times.EnteringFadeOut, 0).Method = TweenMethod::EaseOut;
    // The waits add up: with a PreDelay of 1, entering 2, fade 1 and a LeavingDelay of 5, the
    // white panel starts after 9 seconds.
    co_await engine::Seconds(times.EnteringFadeOut + times.LeavingDelay);
    TweenPosition::Begin(white.Object(), times.LeavingDuration, _endPos);
    co_await engine::Seconds(times.LeavingDuration);
    TweenAlpha::Begin(white.Object(), times.LeavingFadeOut, 0).Method = TweenMethod::EaseOut;
    co_await engine::Seconds(times.LeavingFadeOut);
    // The guide moves on only when the white panel has faded.
    PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::ReturnToSeat);
    Object().SetActive(false);
}

void OverlayFadeInOut::OnEnable() {
    StartRoutine(Play());
}

engine::Routine OverlayFadeInOut::Play() {
    constexpr float Stay = 2;
    const bool isFadeIn = _effectType == EffectType::FadeIn;
    // Fading in uncovers the screen, from 1 to 0; fading out covers it, from 0 to 1.
    _cover->SetAlpha(isFadeIn ? 1 : 0);
    TweenAlpha::Begin(_cover->Object(), _duration, isFadeIn ? 0 : 1);
    co_await engine::Seconds(_duration);
    // Sent when the fade ends, not when the object goes off. With a duration of 3, a fade out
    // sends it at 3 seconds and keeps the cover until 5, hiding what changes meanwhile; a fade in
    // goes off right after sending.
    _onFinish.Send();
    if (_finishPrologueAfterEnd)
        PrologueManager::Instance()->PrologueFinished();
    if (!isFadeIn)
        co_await engine::Seconds(Stay);
    Object().SetActive(false);
}
