/*
 * Plays the tunnel sequence through delayed calls and one weather coroutine. TunnelEffect starts
 * the sound, schedules music and sparks, and then either begins rain and lightning at once or lets
 * a slow change of light lead up to them. The ramp, the endless storm and the last strike share
 * _weather, so each one started takes over from the one before. A strike changes the shared colour
 * correction and the trees, and sends its glow to the meshes of the train and of
 * TrainTrexController.
 */
#include "prologue/train/PrologueTunnelController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/KUtility.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "prologue/PrologueManager.h"
#include "prologue/train/PrologueOverlayGroup.h"
#include "prologue/train/PrologueTrainManager.h"
#include "prologue/train/ScrollBackgroundController.h"
#include "prologue/train/TrainTrexController.h"
#include "render/grading/CustomColorCorrectionEffect.h"
#include "sound/SoundManager.h"

namespace Random = engine::Random;
using engine::Time;

REFLECT(PrologueTunnelController::Panels, PreDelay, EnteringDuration, EnteringFadeOut, LeavingDelay, LeavingDuration,
        LeavingFadeOut, MaxAlphaBlack, MaxAlphaWhite)
REFLECT_COMPONENT(PrologueTunnelController, engine::Component,
                  FIELDS(_panels, _tunnelSound, _tunnelBgm, _tunnelBgmTransition, _lightningSound,
                         _bulbSparkObjectName),
                  CALLS())

namespace {
// The light of which time of the day.
constexpr float Daylight = 0.5f, StormLight = 0.86f;
constexpr float StormNight = 0.4f;
constexpr float Day = 0.001f;  // not 0, which would leave it to the hour

// A smooth step, flat at both ends, meant for ratios from 0 to 1. A quarter of the way gives
// 0.0625 * 2.5, about 0.16, and halfway gives 0.5.
float EaseInOut(float ratio) {
    return ratio * ratio * (3 - 2 * ratio);
}
}

void PrologueTunnelController::OnFirstFrame() {
    SetLight(Daylight);
    SetNight(0);
    if (PrologueTrainManager::HasInstance())
        _bulbSpark =
            KUtility::FindObjectByName(&PrologueTrainManager::Instance()->Object(), _bulbSparkObjectName, true);
}

void PrologueTunnelController::SetLight(float timeOfDay) {
    if (CustomColorCorrectionEffect::HasInstance())
        CustomColorCorrectionEffect::Instance()->Time = timeOfDay;
}

// For a moment all is brighter than by day, and cold.
void PrologueTunnelController::SetFlash(bool isOn) {
    constexpr int Usual = 0, Lightning = 3;  // sets of colours
    // On and off set the same four things: light, night, colour set and trees. Off therefore
    // undoes a flash completely, but it goes back to the look of the storm and not to that of the
    // day.
    SetLight(isOn ? Daylight : StormLight);
    SetNight(isOn ? 0 : StormNight);
    if (CustomColorCorrectionEffect::HasInstance())
        CustomColorCorrectionEffect::Instance()->ChangeCurrentSet(isOn ? Lightning : Usual);
    if (ScrollBackgroundController::HasInstance())
        ScrollBackgroundController::Instance()->SetTreeVisible(!isOn, isOn);
}

void PrologueTunnelController::SetNight(float night) {
    if (CustomColorCorrectionEffect::HasInstance())
        CustomColorCorrectionEffect::Instance()->NightTimeOverride = std::max(night, Day);
}

void PrologueTunnelController::Later(float seconds, std::function<void()> action) {
    KUtility::DelayedCall(*this, std::move(action), seconds);
}

// All delays here and in BeginTunnelEffect count from this call. Unless skipped, the land starts
// to fade at 3 seconds, music, fright and sparks come at 7, rain at 10 and the storm at 13.
void PrologueTunnelController::TunnelEffect(bool skipTunnelEffect) {
    constexpr float MusicDelay = 7;
    constexpr float LandDelay = 3, LandFade = 1, LandDuration = 5;
    SetNight(0);
    SoundManager::PlayEvent(_tunnelSound);
    Later(MusicDelay, [this] { PlayBGM(); });
    if (skipTunnelEffect) {
        PrologueManager::Instance()->BeginRaining();
        BeginLightning();
    } else {
        if (ScrollBackgroundController::HasInstance())
            ScrollBackgroundController::Instance()->PlayTunnelEffect(LandDelay, LandFade, LandDuration);
        if (PrologueOverlayGroup::HasInstance())
            PrologueOverlayGroup::Instance()->PlayTunnelEffect();
        BeginTunnelEffect();
        Later(MusicDelay, [] { PrologueManager::Instance()->PlayFrightenMotion(); });
    }
    Later(MusicDelay, [this] { PlayBulbSpark(); });
}

void PrologueTunnelController::BeginTunnelEffect() {
    constexpr float RainDelay = 10, StormDelay = 13;
    // The ramp takes 10 seconds and the storm follows at 13, so the ramp has run out before its
    // place in _weather is taken.
    _weather.Start(*this, ColorRamp());
    Later(RainDelay, [] { PrologueManager::Instance()->BeginRaining(); });
    Later(StormDelay, [this] { BeginLightning(); });
}

engine::Routine PrologueTunnelController::ColorRamp() {
    constexpr float Duration = 10;
    for (const float begin = Time::Now; Time::Now - begin < Duration;) {
        // After 5 of the 10 seconds the eased ratio is 0.5 and the light stands at 0.68, midway
        // between 0.5 and 0.86.
        SetLight(std::lerp(Daylight, StormLight, EaseInOut((Time::Now - begin) / Duration)));
        co_await engine::NextFrame();
    }
}

void PrologueTunnelController::PlayBGM() {
    // The id is kept because the transition and the stop must act on this very instance.
    _soundInstanceId = SoundManager::PlayEvent(_tunnelBgm, SoundPosition::Empty, SoundSwitch::Empty, true);
}

void PrologueTunnelController::TransitionBgm() {
    SoundManager::PlayEvent(_soundInstanceId, _tunnelBgmTransition);
}

void PrologueTunnelController::StopBgm(float fadeOutDuration) {
    // The id is cleared in the same step, so a later call no longer names the instance that is
    // fading out.
    SoundManager::StopEvent(std::exchange(_soundInstanceId, 0), fadeOutDuration);
}

void PrologueTunnelController::PlayBulbSpark() {
    if (_bulbSpark)
        _bulbSpark->SetActive(true);
    SetNight(StormNight);
}

// Lightning.

void PrologueTunnelController::BeginLightning() {
    _weather.Start(*this, Storm());
}

void PrologueTunnelController::StopLightning() {
    // Strike takes the place of Storm and does not loop, so the lightning ends with it. The
    // storm's light and night remain; EndLightning brings back the day.
    _weather.Start(*this, Strike());
}

void PrologueTunnelController::EndLightning() {
    _weather.Stop();
    // This restores the colour set and the trees but also sets the storm's light and night, so the
    // two day values must come after it.
    SetFlash(false);
    SetLight(Daylight);
    SetNight(0);
}

engine::Routine PrologueTunnelController::Storm() {
    constexpr float ShortestPause = 5, LongestPause = 7;
    SetNight(0);
    for (;;) {
        co_await Strike();
        co_await engine::Seconds(Random::Range(ShortestPause, LongestPause));
    }
}

engine::Routine PrologueTunnelController::Strike() {
    constexpr float Intensity = 2;
    SoundManager::PlayEvent(_lightningSound);
    for (int flickers = Random::Range(1, 3); flickers > 0; --flickers) {
        SetFlash(true);
        // A flicker brightens over 0.1 to 0.3 seconds and dies much faster, in 0.01 to 0.05.
        co_await Flash(0, Intensity, Random::Range(0.1f, 0.3f));
        SetFlash(false);
        co_await Flash(Intensity, 0, Random::Range(0.01f, 0.05f));
    }
}

engine::Routine PrologueTunnelController::Flash(float from, float to, float duration) {
    const auto shine = [](float intensity) {
        if (PrologueTrainManager::HasInstance())
            PrologueTrainManager::Instance()->SetThunderMeshIntensity(intensity);
        if (TrainTrexController::HasInstance())
            TrainTrexController::Instance()->SetThunderMeshIntensity(intensity);
    };
    for (const float end = Time::Now + duration; Time::Now < end;) {
        shine(from + (to - from) * EaseInOut(1 - (end - Time::Now) / duration));
        co_await engine::NextFrame();
    }
    // The loop ends without a step at the full ratio, so the target is set here exactly; after a
    // fall the meshes are left at 0.
    shine(to);
}
