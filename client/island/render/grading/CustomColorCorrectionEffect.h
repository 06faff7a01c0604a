#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/KSingleton.h"
#include "core/SimpleTimer.h"
#include "engine/math/Curve.h"
#include "render/grading/ToneCurve.h"
#include "render/particles/ParticleType.h"

namespace engine {
class Camera;
class Material;
class Texture;
}

// Gives the picture of the world the colours of the hour, of the island and of the weather. It sits on the main camera.
class CustomColorCorrectionEffect : public KSingleton<CustomColorCorrectionEffect> {
public:
    // How an island looks in the course of a day. What it leaves open is taken from the default.
    struct CorrectionSet {
        std::string Name;  // of a colour set or a tile set of terrains
        std::shared_ptr<engine::Texture> RampTex;
        std::shared_ptr<engine::Texture> OverlayTex;
        std::shared_ptr<engine::Texture> DirtTex;
        std::shared_ptr<engine::Texture> WorldLightTex;  // the light of each hour, midnight at the bottom
        engine::Curve NightEffectCurve;                  // over the day
        float Contrast = 1;
        engine::Vec3 Hilight{0}, MidTone{0}, Shadow{0};
        float ContrastAtNight = 1;
        engine::Vec3 HilightAtNight{0}, MidToneAtNight{0}, ShadowAtNight{0};
        REFLECTED

        void Override(const CorrectionSet& fallback);
        float NightFactor(float nightEffect) const;  // from 0 at noon to 1 at midnight
    };
    struct CorrectionFilter {
        engine::Vec3 HilightAdd{0}, MidToneAdd{0}, ShadowAdd{0};
        REFLECTED
    };

    float Time = 0;  // of the day, from 0 to 1
    bool PauseTime = false;
    float Cloudiness = 0;
    float NightTimeOverride = -1;  // above 0, it is that much night whatever the hour
    float NightEffectMin = 0;
    bool EnableOverlayAndDirtTexture = true;

    const CorrectionSet& CurrentSet() const { return *_currentSet; }
    engine::Color LightColor() const { return _lightColor; }

    void ApplyTileSet();                // the set of the island
    void ChangeCurrentSet(int index);   // 0 for the default
    void SetAtmosphereEffect(bool on);  // the haze of a view from high above
    void SetIndoors(bool isIndoors) { _targetIndoorEffectRatio = isIndoors ? 1.0f : 0.0f; }

    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CustomColorCorrectionEffect)

private:
    float NightEffect() const;
    void SetGlobalLightColor();
    void ProcessAtmosphere();
    void GenerateLookupTexture(bool force);
    void UpdateIndoorEffectRatio();
    void Grade(const engine::Camera& camera);

    CorrectionSet _defaultSet;
    std::vector<CorrectionSet> _overrideSets;
    CorrectionFilter _atmosphereFilter;
    float _atmosphereFadeTime = 1;
    ParticleType _cloudFogParticle;
    std::shared_ptr<engine::Material> _indoorEffectMaterial;
    float _indoorEffectFadeSpeed = 2;

    CorrectionSet* _currentSet = &_defaultSet;
    std::shared_ptr<engine::Material> _material;
    std::shared_ptr<engine::Texture> _lookupTex;
    SimpleTimer _textureGenerationTimer{1};
    engine::Color _lightColor;
    float _nightFactorNormalized = 0;
    bool _atmosphericEffectOn = false;
    float _curAtmosphereRatio = 0;
    int _cloudFogId = 0;
    float _targetIndoorEffectRatio = 0;
    float _curIndoorEffectRatio = 0;
};
