/*
 * Picks the ocean's material and foam settings by type and drives the shader values in every
 * frame: the eye, the light direction, the tiling and the foam. The foam values follow one phase,
 * kept in _foamTime. ClearOcean instead moves the eye far away and takes out the distortion.
 */
#include "world/Ocean.h"

#include <cmath>

#include <glm/trigonometric.hpp>

#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/text/Concat.h"
#include "engine/types/AssetType.h"
#include "world/TerrainMeta.h"
#include "world/Viewer.h"

REFLECT(Ocean::OceanSet, OceanType, Material, FoamSpeed, FoamLength, FoamMaxIntensity, FoamMinIntensity, FoamMaxDepth,
        FoamMinDepth, MinBoundaryPow, MaxBoundaryPow, MinWetDarkness, MaxWetDarkness)
REFLECT_COMPONENT(Ocean, WaterBase, FIELDS(_oceanSets, _eyeOffset), CALLS())

Ocean* Ocean::FindOcean() {
    return engine::World::Current().Find<Ocean>();
}

void Ocean::InitMaterial() {
    SetMaterialType(TerrainMeta::OceanType);
}

void Ocean::SetMaterialType(const std::string& type) {
    for (const OceanSet& set : _oceanSets)
        if (set.OceanType == type) {
            // Points into _oceanSets, which must not grow or shrink while this is in use.
            _curOceanSet = &set;
            return SetSharedMaterial(set.Material);
        }
    // The set and material chosen before stay in use.
    engine::Log::Error(engine::Concat("Ocean Type not found - ", type));
}

void Ocean::ClearOcean() {
    constexpr float FarAway = -1111111;
    engine::GlobalValues().Set("_EyePos", engine::Vec4(FarAway, FarAway, 0, 0));
    if (!SharedMaterial())
        return;
    // Read first, since only x is to change and the other three parts must stay.
    engine::Vec4 distortion = SharedMaterial()->Vector("_DistortParams");
    distortion.x = 0;
    SharedMaterial()->Set("_DistortParams", distortion);
}

void Ocean::OnFrame() {
    if (!SharedMaterial())
        return;
    if (const Viewer* viewer = Viewer::Current())
        engine::GlobalValues().Set("_EyePos", engine::Vec4(viewer->CurrentPosition() + _eyeOffset, 0));
    SharedMaterial()->Set("_WorldLightDir", LightDirection());
    UpdateTilingPeriod("_OceanTilingPeriod");
    if (_curOceanSet)
        UpdateFoamFactor();
}

void Ocean::UpdateFoamFactor() {
    const OceanSet& set = *_curOceanSet;
    engine::Material& material = *SharedMaterial();
    // Degrees, wrapped after a full circle so that the sine runs on without a jump; a FoamSpeed of
    // 36 makes one wave last ten seconds.
    _foamTime = std::fmod(_foamTime + engine::Time::Delta * set.FoamSpeed, 360.0f);
    const float wave = std::sin(glm::radians(_foamTime));
    // Maps -1 to 1 onto min to max: with 0.2 and 0.8, a wave of 0 gives 0.5.
    const auto swing = [](float min, float max, float at) { return min + (max - min) / 2 * (1 + at); };
    material.Set("_FoamTime", wave * set.FoamLength);
    material.Set("_FoamIntensity", swing(set.FoamMinIntensity, set.FoamMaxIntensity, wave));
    // The negated wave brings the depth to its minimum just when the intensity is at its maximum.
    material.Set("_FoamDepth", swing(set.FoamMinDepth, set.FoamMaxDepth, -wave));
    material.Set("_BoundaryPow", set.MinBoundaryPow + (set.MaxBoundaryPow - set.MinBoundaryPow) * (1 + wave));
    // The sand dries only after the wave has gone.
    material.Set("_WetDarkness", swing(set.MinWetDarkness, set.MaxWetDarkness, std::sin(glm::radians(_foamTime - 90))));
}
