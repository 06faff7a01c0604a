#pragma once

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

// Turns the light of the world once around in the course of a day. The camera never turns, so it stays beautiful.
class LightSetter : public KSingleton<LightSetter> {
public:
    enum class LightPreset { Any, CharacterCreation };

    void ChangeCamTransform(engine::SceneObject& camera);
    void TransposePreset(LightPreset from, LightPreset to);  // only when `from` is in force, or none is

    void OnFirstFrame() override { RefreshMidNightLight(); }
    void OnLateFrame() override;

    REFLECTED_COMPONENT(LightSetter)

private:
    engine::SceneObject* Camera();
    void RefreshMidNightLight();

    float _directionalLightConeAngle = 45;  // degrees between the view and the light at midnight
    float _directionalLightRotation = 0;    // around the view
    float _prologueLightConeAngle = 60;
    float _prologueLightRotation = -342.2f;

    engine::Vec3 _midNightLight{0, 0, 1};
    LightPreset _currentPreset = LightPreset::Any;
    engine::Ref<engine::SceneObject> _camTransform;
};
