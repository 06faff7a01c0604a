/*
 * Moves the pattern of the river by feeding its material in each frame. SetMaterialType picks a
 * set by the terrain's river type and takes its speed and phase length; OnFrame then advances the
 * two phases and hands them over with the eye's place and the light. Nothing moves until there is
 * a material.
 */
#include "world/River.h"

#include <cmath>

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

REFLECT(River::RiverSet, RiverType, Material, Speed, PhaseLength)
REFLECT_COMPONENT(River, WaterBase, FIELDS(_riverSets, _eyeOffset), CALLS())

River* River::FindRiver() {
    return engine::World::Current().Find<River>();
}

void River::InitMaterial() {
    SetMaterialType(TerrainMeta::RiverType);
}

// The first set of that name wins. An unknown name is logged and leaves material, speed and length
// as they were.
void River::SetMaterialType(const std::string& type) {
    for (const RiverSet& set : _riverSets)
        if (set.RiverType == type) {
            _speed = set.Speed;
            _phaseLength = set.PhaseLength;
            return SetSharedMaterial(set.Material);
        }
    engine::Log::Error(engine::Concat("River Type not found - ", type));
}

// One phase is advanced and the other derived from it, half a length apart, so they never jump
// together. With a length of 1, a _delta1 of 0.7 gives 1.2 and thus 0.2 for _delta2. Backwards the
// roles are swapped and both values are negative.
void River::AdvancePhases() {
    const float length = _phaseLength;
    const auto advance = [&](float& phase) {
        phase += engine::Time::Delta * _speed;
        if (std::abs(phase) > length)
            phase = 0;
    };
    if (_speed > 0) {
        advance(_delta1);
        _delta2 = _delta1 + length / 2;
        if (_delta2 > length)
            _delta2 -= length;
    } else {
        advance(_delta2);
        _delta1 = _delta2 - length / 2;
        if (_delta1 < -length)
            _delta1 += length;
    }
}

void River::OnFrame() {
    if (!SharedMaterial())
        return;
    AdvancePhases();
    // The third component is 1 when _delta1 is at 0 or the full length, where it jumps, and 0 at
    // half the length, where _delta2 does. This lets the shader hide each jump behind the other
    // phase.
    const float half = _phaseLength / 2;
    SharedMaterial()->Set("_FlowMapOffset",
                          engine::Vec4(_delta1, _delta2, std::abs(half - std::abs(_delta1)) / half, 0));
    if (const Viewer* viewer = Viewer::Current())
        SharedMaterial()->Set("_EyePosRiver", engine::Vec4(viewer->CurrentPosition() + _eyeOffset, 0));
    SharedMaterial()->Set("_LightDir", LightDirection());
}
