#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "core/CoroutineBinder.h"
#include "core/KSingleton.h"

// The tunnel, and the storm behind it: darkness, lightning, rain, music.
class PrologueTunnelController : public KSingleton<PrologueTunnelController> {
public:
    // The dark and the light panel that slide over the screen.
    struct Panels {
        float PreDelay = 2.5f;
        float EnteringDuration = 1, EnteringFadeOut = 1;
        float LeavingDelay = 5;
        float LeavingDuration = 0.5f, LeavingFadeOut = 3;
        float MaxAlphaBlack = 0.8f, MaxAlphaWhite = 0.6f;
        REFLECTED
    };
    const Panels& PanelTimes() const { return _panels; }

    void TunnelEffect(bool skipTunnelEffect);
    void BeginLightning();
    void StopLightning();  // with a last strike
    void ForceLightningOnce() { StopLightning(); }
    void EndLightning();
    void TransitionBgm();
    void StopBgm(float fadeOutDuration);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PrologueTunnelController)

private:
    void Later(float seconds, std::function<void()> action);  // never, when the ride ends before
    void BeginTunnelEffect();
    void PlayBGM();
    void PlayBulbSpark();
    static void SetLight(float timeOfDay);
    static void SetNight(float night);
    static void SetFlash(bool isOn);
    engine::Routine ColorRamp();
    engine::Routine Storm();
    engine::Routine Strike();
    engine::Routine Flash(float from, float to, float duration);

    Panels _panels;
    std::string _tunnelSound, _tunnelBgm, _tunnelBgmTransition, _lightningSound;
    std::string _bulbSparkObjectName = "FX_BulbSparkArea_01";
    std::uint32_t _soundInstanceId = 0;
    engine::Ref<engine::SceneObject> _bulbSpark;
    CoroutineBinder _weather;  // ramp, storm or last strike
};
