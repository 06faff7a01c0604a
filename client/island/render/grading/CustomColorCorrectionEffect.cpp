/*
 * Grades the finished picture of the camera on the same object. The names of the terrain choose a
 * set of values; OnFrame then takes the hour and publishes the light colour before anything is
 * drawn. Grade runs after drawing: it works out how much night it is, moves the haze on, refreshes
 * the lookup texture, fills the material and changes the picture. The order matters, because the
 * texture is built from the night factor and the haze ratio stored just before.
 */
#include "render/grading/CustomColorCorrectionEffect.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/types/AssetType.h"
#include "render/particles/ParticleManager.h"
#include "world/TerrainMeta.h"
#include "world/TimeGauge.h"
#include "world/Viewer.h"

REFLECT(CustomColorCorrectionEffect::CorrectionSet, Name, RampTex, OverlayTex, DirtTex, WorldLightTex, NightEffectCurve,
        Contrast, Hilight, MidTone, Shadow, ContrastAtNight, HilightAtNight, MidToneAtNight, ShadowAtNight)
REFLECT(CustomColorCorrectionEffect::CorrectionFilter, HilightAdd, MidToneAdd, ShadowAdd)
REFLECT_COMPONENT(CustomColorCorrectionEffect, engine::Component,
                  FIELDS(Time, PauseTime, _defaultSet, _overrideSets, _atmosphereFilter, _atmosphereFadeTime,
                         _cloudFogParticle, _indoorEffectMaterial, _indoorEffectFadeSpeed),
                  CALLS())

void CustomColorCorrectionEffect::CorrectionSet::Override(const CorrectionSet& fallback) {
    // WorldLightTex is not filled in here: without one, SetGlobalLightColor reads the ramp, which
    // may by then be the default's.
    for (auto texture : {&CorrectionSet::RampTex, &CorrectionSet::OverlayTex, &CorrectionSet::DirtTex})
        if (!(this->*texture))
            this->*texture = fallback.*texture;
    // A curve with one key or none is the same at every hour, so it counts as left open.
    if (NightEffectCurve.Keys.size() <= 1)
        NightEffectCurve = fallback.NightEffectCurve;
}

float CustomColorCorrectionEffect::CorrectionSet::NightFactor(float nightEffect) const {
    // The curve's own values at noon and midnight are the ends of the scale: with 0.2 at noon and
    // 0.8 at midnight, an effect of 0.5 gives (0.5 - 0.2) / 0.6 = 0.5. A curve that is no higher
    // at midnight gives 0, which also avoids dividing by zero.
    const float noon = NightEffectCurve.At(0.5f), scale = NightEffectCurve.At(0) - noon;
    return scale <= 0 ? 0 : std::clamp((nightEffect - noon) / scale, 0.0f, 1.0f);
}

void CustomColorCorrectionEffect::OnEnable() {
    if (auto* camera = Object().Get<engine::Camera>())
        camera->AfterDraw.Add(*this, [this](const engine::Camera& drawn) { Grade(drawn); });
    Session::PostReconnect.Add(*this, [this] { ApplyTileSet(); });
}

void CustomColorCorrectionEffect::OnDisable() {
    if (auto* camera = Object().Get<engine::Camera>())
        camera->AfterDraw.Remove(*this);
    Session::PostReconnect.Remove(*this);
}

void CustomColorCorrectionEffect::OnFirstFrame() {
    ParticleManager::Cache(_cloudFogParticle);
    ApplyTileSet();
}

void CustomColorCorrectionEffect::ApplyTileSet() {
    // The colour set is tried first, so it wins over the tile set when both have an entry. The
    // index is one more than the place in the list, because 0 means the default.
    for (const std::string& name : {TerrainMeta::ColorSet, TerrainMeta::TileSet}) {
        const auto found = std::ranges::find(_overrideSets, name, &CorrectionSet::Name);
        if (!name.empty() && found != _overrideSets.end())
            return ChangeCurrentSet(static_cast<int>(found - _overrideSets.begin()) + 1);
    }
    ChangeCurrentSet(0);
}

void CustomColorCorrectionEffect::ChangeCurrentSet(int index) {
    // Any index out of range ends at the default. The pointer leads into the vector, so the list
    // must not grow or be replaced while a set is in use.
    _currentSet = index > 0 && index <= static_cast<int>(_overrideSets.size())
                      ? &_overrideSets[static_cast<std::size_t>(index - 1)]
                      : &_defaultSet;
    // This fills the set in place, so a second call finds nothing more to take. For the default
    // itself it changes nothing.
    _currentSet->Override(_defaultSet);
    // Without force, the tones of the former set could stay for up to a second.
    GenerateLookupTexture(true);
}

// The light of the hour counts for what is drawn next; the rest follows when the picture is there.
void CustomColorCorrectionEffect::OnFrame() {
    if (!PauseTime)
        Time = TimeGauge::GetNormalizedTime();
    SetGlobalLightColor();
}

float CustomColorCorrectionEffect::NightEffect() const {
    // An override above 0 wins even when it is below NightEffectMin. Otherwise the minimum lifts
    // the curve: 0.3 with a minimum of 0.5 gives 0.5.
    const float night =
        NightTimeOverride > 0 ? NightTimeOverride : std::max(_currentSet->NightEffectCurve.At(Time), NightEffectMin);
    return std::clamp(night, 0.0f, 1.0f);
}

void CustomColorCorrectionEffect::SetGlobalLightColor() {
    const auto& light = _currentSet->WorldLightTex ? _currentSet->WorldLightTex : _currentSet->RampTex;
    if (!light)
        return;
    // With 24 rows, a time of 0.5 reads row 12. A time of 1 would give row 24 and is held at 23.
    const int row = static_cast<int>(Time * static_cast<float>(light->Height()));
    _lightColor = engine::ToColor(light->At(0, std::clamp(row, 0, light->Height() - 1)));
    engine::GlobalValues().Set("_WorldLightColor", _lightColor);
}

void CustomColorCorrectionEffect::SetAtmosphereEffect(bool on) {
    _atmosphericEffectOn = on;
    if (!on) {
        // An id of 0 means that no haze is running. Resetting it here lets the next switch-on emit
        // again, while a repeated switch-on starts no second one. Without a viewer only the tones
        // fade in.
        ParticleManager::Stop(std::exchange(_cloudFogId, 0), false);
    } else if (_cloudFogId == 0 && Viewer::Current()) {
        _cloudFogId = ParticleManager::Emit(
            _cloudFogParticle,
            {.FollowingParent = &Viewer::Current()->Figure(), .UseLocalPosition = true, .GroundDecal = true});
    }
}

void CustomColorCorrectionEffect::ProcessAtmosphere() {
    const float target = _atmosphericEffectOn ? 1.0f : 0.0f;
    // The exact comparison works because the clamp below ends at precisely 0 or 1; from then on
    // the material is left alone.
    if (_curAtmosphereRatio == target)
        return;
    const float step = engine::Time::Delta / _atmosphereFadeTime;
    _curAtmosphereRatio = std::clamp(_curAtmosphereRatio + (_atmosphericEffectOn ? step : -step), 0.0f, 1.0f);
    // The keyword stays on while the haze fades out and goes off only when the ratio reaches 0.
    _material->SetKeyword("ATMOSPHERIC_ON", _curAtmosphereRatio > 0);
    _material->Set("_Atmosphere", _curAtmosphereRatio);
}

// The curve is worked out at most once a second, unless the set has changed.
void CustomColorCorrectionEffect::GenerateLookupTexture(bool force) {
    if (!force && !_textureGenerationTimer.CheckTime())
        return;
    if (!_lookupTex)
        _lookupTex = MakeToneTexture();
    const CorrectionSet& set = *_currentSet;
    // Each tone is mixed between day and night, and the haze comes on top: 0.2 by day and 0.4 at
    // night with a factor of 0.5 give 0.3, and an addition of 0.1 at half haze makes it 0.35.
    WriteToneTexture(*_lookupTex, {glm::mix(set.Hilight, set.HilightAtNight, _nightFactorNormalized) +
                                       _atmosphereFilter.HilightAdd * _curAtmosphereRatio,
                                   glm::mix(set.MidTone, set.MidToneAtNight, _nightFactorNormalized) +
                                       _atmosphereFilter.MidToneAdd * _curAtmosphereRatio,
                                   glm::mix(set.Shadow, set.ShadowAtNight, _nightFactorNormalized) +
                                       _atmosphereFilter.ShadowAdd * _curAtmosphereRatio});
}

void CustomColorCorrectionEffect::UpdateIndoorEffectRatio() {
    const float step = _indoorEffectFadeSpeed * engine::Time::Delta;
    // The change is limited to one step either way and so never overshoots: at a speed of 2, going
    // from 0 to 1 takes half a second.
    _curIndoorEffectRatio += std::clamp(_targetIndoorEffectRatio - _curIndoorEffectRatio, -step, step);
    if (_indoorEffectMaterial)
        _indoorEffectMaterial->Set("_IndoorEffect", _curIndoorEffectRatio);
}

void CustomColorCorrectionEffect::Grade(const engine::Camera& camera) {
    // This must come before ProcessAtmosphere, which uses the material without asking whether it
    // exists.
    if (!_material)
        _material = std::make_shared<engine::Material>("Screen/Grading");
    const CorrectionSet& set = *_currentSet;
    const float night = NightEffect();
    _nightFactorNormalized = set.NightFactor(night);
    ProcessAtmosphere();
    GenerateLookupTexture(false);

    const engine::Device& device = engine::Device::Current();
    _material->SetKeyword("PORTRAIT_ON", device.Height() > device.Width());
    _material->Set("_RampTex", set.RampTex);
    _material->Set("_OverlayTex", EnableOverlayAndDirtTexture ? set.OverlayTex : nullptr);
    _material->Set("_DirtTex", EnableOverlayAndDirtTexture ? set.DirtTex : nullptr);
    _material->Set("_LookupTex", _lookupTex);
    _material->Set("_TimeFactor", Time);
    _material->Set("_Contrast", std::lerp(set.Contrast, set.ContrastAtNight, _nightFactorNormalized));
    _material->Set("_NightEffect", night);
    // Night from 0 to 1 becomes 0.5 to 1, so the factor is never below a half.
    _material->Set("_DirtFactor", night * 0.5f + 0.5f);
    _material->Set("_Cloudiness", Cloudiness);

    // A camera that draws straight to the screen is not graded, and the indoor fade stands still
    // as well.
    const auto& picture = camera.Target;
    if (!picture)
        return;
    engine::ChangePicture(picture, _material);
    UpdateIndoorEffectRatio();
    if (_curIndoorEffectRatio > 0 && _indoorEffectMaterial)
        engine::CoverPicture(picture, _indoorEffectMaterial);
}
