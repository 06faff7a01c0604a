/*
 * A strike only notes the time. From then on OnLateFrame turns the bones by
 * _vibrationDisplacement, scaled by the flinching curve at the share of _boneFlinchingDuration
 * that has passed. OnFirstFrame has to collect the bones and their rest rotations before that
 * shows.
 */
#include "songs/InstrumentModelController.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/render/Renderer.h"
#include "render/bones/BoneFlinchingController.h"

REFLECT_COMPONENT(InstrumentModelController, engine::Component,
                  FIELDS(_vibrationBones, _vibrationDisplacement, _boneFlinchingDuration), CALLS(Test))

void InstrumentModelController::OnFirstFrame() {
    _renderer = Object().GetInChildren<engine::Renderer>();
    for (const auto& bone : _vibrationBones)
        if (bone)
            _bones.push_back({bone, bone->Place().LocalRotation()});
}

void InstrumentModelController::Test() {
    // A strike during the trembling starts the curve again from its beginning.
    _boneFlinchBeginTime = engine::Time::Now;
}

void InstrumentModelController::OnLateFrame() {
    if (_boneFlinchBeginTime <= 0 || !_renderer || !_renderer->IsActive())
        return;
    const float share = (engine::Time::Now - _boneFlinchBeginTime) / _boneFlinchingDuration;
    if (share >= 1) {
        _boneFlinchBeginTime = -1;
        return;
    }
    // The turn is applied to the rest rotation below, not to the present one, so it does not add
    // up from frame to frame.
    const engine::Quat turn(_vibrationDisplacement * BoneFlinchingController::SampleFlinching(share));
    for (const Bone& bone : _bones)
        if (bone.Object)
            bone.Object->Place().SetLocalRotation(bone.AtRest * turn);
}
