/*
 * Works out the direction of the world's light relative to the camera and publishes it for
 * shaders. The view direction is first tilted by the cone angle and kept as the light of midnight;
 * each late frame then turns that around the view by the hour. The kept direction is renewed only
 * on the first frame and when the camera is changed.
 */
#include "render/light/LightSetter.h"

#include <glm/gtc/quaternion.hpp>

#include "core/Maths.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/render/MaterialValues.h"
#include "render/MainCamera.h"
#include "world/TimeGauge.h"

REFLECT_COMPONENT(LightSetter, engine::Component,
                  FIELDS(_directionalLightConeAngle, _directionalLightRotation, _prologueLightConeAngle,
                         _prologueLightRotation),
                  CALLS())

engine::SceneObject* LightSetter::Camera() {
    // The main camera is only a fallback: one given to ChangeCamTransform stays in use.
    if (!_camTransform && MainCamera::HasInstance())
        _camTransform = &MainCamera::Instance()->Object();
    return _camTransform;
}

void LightSetter::RefreshMidNightLight() {
    if (const engine::SceneObject* camera = Camera())
        _midNightLight =
            glm::angleAxis(glm::radians(_directionalLightConeAngle), camera->Place().Up()) * camera->Place().Forward();
}

void LightSetter::ChangeCamTransform(engine::SceneObject& camera) {
    _camTransform = &camera;
    RefreshMidNightLight();
}

void LightSetter::TransposePreset(LightPreset from, LightPreset to) {
    // While the preset is Any, every `from` is accepted.
    if (_currentPreset != LightPreset::Any && _currentPreset != from)
        return;
    _currentPreset = to;
    if (to == LightPreset::CharacterCreation) {
        // The rotation counts from the next late frame, the cone angle when the midnight light is
        // next worked out.
        _directionalLightConeAngle = _prologueLightConeAngle;
        _directionalLightRotation = _prologueLightRotation;
    }
}

void LightSetter::OnLateFrame() {
    const engine::SceneObject* camera = Camera();
    if (!camera)
        return;
    // A time of 0.25 turns the light by 90 degrees; the prologue stays at midnight.
    const float ofDay = Session::IsPrologueMode() ? 0 : TimeGauge::GetNormalizedTime() * 360;
    const engine::Vec3 light =
        glm::angleAxis(glm::radians(_directionalLightRotation + ofDay), camera->Place().Forward()) * _midNightLight;
    engine::GlobalValues().Set("_WorldLightVector", engine::Vec4(Utils::Maths::Normalized(light), 0));
}
