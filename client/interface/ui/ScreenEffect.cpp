/*
 * Draws over a camera's picture each time that camera is done, first the vignette and then the
 * screen effect. The vignette depends on the hour alone. The effect keeps its state between frames
 * in the current and the next material and the start times of the two fades: the setter only notes
 * what is wanted, and DrawScreenEffect notices the difference and starts the change.
 */
#include "ui/ScreenEffect.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/types/AssetType.h"
#include "ui/UIBase.h"
#include "world/TimeGauge.h"

REFLECT_COMPONENT(ScreenEffect, engine::Component,
                  FIELDS(_devScreenEffectMaterial, _vignettingEffectMaterial, _effectAlpha, _vignettingStartTime,
                         _vignettingEndTime),
                  CALLS())

void ScreenEffect::SetDevScreenEffectMaterial(std::shared_ptr<engine::Material> material) {
    _devScreenEffectMaterial = std::move(material);
}

void ScreenEffect::OnEnable() {
    if (auto* camera = Object().Get<engine::Camera>())
        camera->AfterDraw.Add(*this, [this](const engine::Camera& drawn) {
            DrawVignetting(drawn);
            DrawScreenEffect(drawn);
        });
}

void ScreenEffect::OnDisable() {
    if (auto* camera = Object().Get<engine::Camera>())
        camera->AfterDraw.Remove(*this);
}

// With 21 and 3 as the limits, 21.5 gives 0.5, 22 to 3 gives 1 across midnight, 3.25 gives 0.75,
// and 4 to 21 gives 0. The start is tested first, so it has to be the later hour of the two.
float ScreenEffect::VignettingAlpha(float hour) const {
    if (hour > _vignettingStartTime)
        return std::min(hour - _vignettingStartTime, 1.0f);
    if (hour > _vignettingEndTime)
        return 1 - std::min(hour - _vignettingEndTime, 1.0f);
    return 1;
}

void ScreenEffect::DrawVignetting(const engine::Camera& camera) {
    if (!_vignettingEffectMaterial || UIBase::CurrentUI())
        return;
    const float alpha = VignettingAlpha(TimeGauge::GetNormalizedTime() * 24);
    if (alpha <= 0)
        return;
    _vignettingEffectMaterial->Set("_VignettingAlpha", alpha);
    if (camera.Target)
        engine::CoverPicture(camera.Target, _vignettingEffectMaterial);
    else
        engine::DrawQuad(nullptr, *_vignettingEffectMaterial);
}

void ScreenEffect::DrawScreenEffect(const engine::Camera& camera) {
    const float now = engine::Time::Now;
    float shown = 1;
    if (_screenEffectFadeoutBegin >= 0) {
        shown = 1 - (now - _screenEffectFadeoutBegin);
        // Once the old effect is gone, or if there was none, the new one takes its place and
        // starts to fade in within the same call.
        if (shown < 0 || !_currentScreenEffectMaterial) {
            _currentScreenEffectMaterial = _nextScreenEffectMaterial;
            _screenEffectFadeoutBegin = -1;
            _screenEffectFadeinBegin = now;
        }
    }
    if (_screenEffectFadeinBegin >= 0) {
        shown = now - _screenEffectFadeinBegin;
        // With no new effect there is nothing to fade in, so the fade ends at once.
        if (shown >= 1 || !_currentScreenEffectMaterial)
            _screenEffectFadeinBegin = -1;
    }
    // A new wish is taken up only at full strength. One that comes during a fade waits, and if
    // several come, the last one counts.
    if (shown >= 1 && _nextScreenEffectMaterial != _devScreenEffectMaterial) {
        _nextScreenEffectMaterial = _devScreenEffectMaterial;
        _screenEffectFadeoutBegin = now;
    }
    if (!_currentScreenEffectMaterial)
        return;
    // The last step of a fade can overshoot, say to 1.02, so it is capped.
    _currentScreenEffectMaterial->Set("_EffectAlpha", std::min(shown, 1.0f) * _effectAlpha);
    engine::DrawQuad(camera.Target.get(), *_currentScreenEffectMaterial, 0);
}
