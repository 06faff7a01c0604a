/*
 * Switches a light on and off, and with it the patch on the ground and the entry in the
 * NightLightGrid. Enabling, disabling and the change of day and night all go through SetLightOn.
 * While the light is on, the grid calls Process in each frame to turn the patch.
 */
#include "world/NightLight.h"

#include "engine/documents/Clone.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/types/AssetType.h"
#include "world/NightLightGrid.h"
#include "world/TimeGauge.h"

REFLECT_MEMBER_ENUM(NightLight, Axis, None, Forward, Right, Up)
REFLECT_COMPONENT(NightLight, engine::Component,
                  FIELDS(Radius, _lightScale, _renderer, _material, _axis, _skipLightMask, _direction, _onlyForDay),
                  CALLS())

void NightLight::OnFirstFrame() {
    if (_onlyForDay)
        TimeGauge::DayNightChanged.Add(*this, [this] {
            // The handler stays bound while the light is disabled; OnEnable catches up on a change
            // missed meanwhile.
            if (IsActive())
                SetLightOn(TimeGauge::IsDay());
        });
}

void NightLight::OnEnable() {
    SetLightOn(!_onlyForDay || TimeGauge::IsDay());
}

void NightLight::SetLightOn(bool isOn) {
    // A call that changes nothing ends here, so a light isn't entered in the grid twice.
    if (std::exchange(_isLightOn, isOn) == isOn)
        return;
    if (!isOn) {
        if (_lightMask)
            engine::Destroy(*_lightMask);
        _lightMask = nullptr;
        if (NightLightGrid::HasInstance())
            NightLightGrid::Instance()->RemoveNightLight(*this);
        return;
    }
    if (!_skipLightMask)
        MakeLightMask();
    NightLightGrid::Instance()->AddNightLight(*this);
}

void NightLight::MakeLightMask() {
    const engine::SceneObject* pattern = NightLightGrid::Instance()->LightMaskPrefab;
    if (_lightMask || !pattern)
        return;
    constexpr float TileSize = 200;
    _lightMask = &engine::Clone(*pattern, &Object());
    _lightMask->Place().SetLocalPosition(engine::Vec3(0));
    // A _lightScale of 1.5 gives a scale of 300, one and a half tiles when the parent isn't
    // scaled.
    _lightMask->Place().SetLocalScale(engine::Vec3(_lightScale * TileSize));
    _lightMask->SetActive(true);
    UpdateLightRotation();
    if (auto* renderer = _material ? _lightMask->Get<engine::Renderer>() : nullptr)
        renderer->SetSharedMaterial(_material);
}

void NightLight::UpdateLightRotation() const {
    // Axis None ends up at Right too: its patch is turned once when made, and Process then leaves
    // it alone.
    const engine::Vec3 along = _axis == Axis::Forward ? Place().Forward()
                               : _axis == Axis::Up    ? Place().Up()
                                                      : Place().Right();
    _lightMask->Place().SetRotation(engine::LookRotation({0, 1, 0}, along));
}

bool NightLight::IsVisible() const {
    return !_renderer || _renderer->IsSeen();
}

void NightLight::Process() const {
    if (_axis != Axis::None && _isLightOn && _lightMask && IsVisible())
        UpdateLightRotation();
}
