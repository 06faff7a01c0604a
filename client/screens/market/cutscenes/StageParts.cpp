/*
 * Holds the parts that link a stage to its animated rig. Some only name objects of a prefab; the
 * two locators copy places of the rig to their own object in the late frame, and do nothing until
 * their references are set. The wiggle works on its own, with random goals and an eased way
 * between them.
 */
#include "market/cutscenes/StageParts.h"

#include <algorithm>
#include <random>

#include <glm/gtc/quaternion.hpp>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"

using engine::Vec3;

namespace Cutscene {

REFLECT_COMPONENT(CameraAnimation, engine::Component, FIELDS(CameraOrigin, CameraTarget, BoxLocation), CALLS())
REFLECT_COMPONENT(CameraLocator, engine::Component, FIELDS(OriginGameObject, TargetGameObject), CALLS())
REFLECT_COMPONENT(TargetLocator, engine::Component, FIELDS(Origin), CALLS())
REFLECT_COMPONENT(CameraWiggle, engine::Component, FIELDS(_wiggleXyScale, _wiggleZScale, _defaultWiggleTime), CALLS())
REFLECT_COMPONENT(RandomBox, engine::Component, FIELDS(TapeBeginning, TapeEnd), CALLS())

void CameraLocator::OnLateFrame() {
    if (!OriginGameObject || !TargetGameObject)
        return;
    const Vec3 eye = OriginGameObject->Place().Position();
    Place().SetPosition(eye);
    Place().SetRotation(glm::quatLookAtLH(glm::normalize(TargetGameObject->Place().Position() - eye), Vec3(0, 1, 0)));
}

void TargetLocator::OnLateFrame() {
    if (!Origin)
        return;
    Place().SetPosition(Origin->Place().Position());
    Place().SetLocalRotation(Origin->Place().LocalRotation());
}

float CameraWiggle::InOut(float k) {
    const float m = 2 * k;
    // Two parabolas that meet at 0.5: 0.25 gives 0.125, 0.5 gives 0.5, and 0.75 gives 0.875.
    return m < 1 ? 0.5f * m * m : -0.5f * ((m - 1) * (m - 3) - 1);
}

void CameraWiggle::Play(bool isOn) {
    _isWiggling = isOn;
    // As if a leg had just ended, so the next frame picks a goal at once.
    if (isOn)
        _wiggleTime = _defaultWiggleTime;
}

void CameraWiggle::OnFrame() {
    if (_isWiggling) {
        if (_wiggleTime >= _defaultWiggleTime) {
            static std::minstd_rand random;
            const auto within = [](float reach) { return std::uniform_real_distribution(-reach, reach)(random); };
            // The new leg starts at the old goal, which keeps the movement connected.
            _lastPostion = _targetPosition;
            _targetPosition.x = within(_wiggleXyScale);
            _targetPosition.y = within(_wiggleXyScale);
            _targetPosition.z = within(_wiggleZScale);
            _wiggleTime = 0;
        }
        _wiggleTime += engine::Time::Delta;
        _offset =
            glm::mix(_lastPostion, _targetPosition, std::clamp(InOut(_wiggleTime / _defaultWiggleTime), 0.0f, 1.0f));
    }
    // Also written when the wiggle is off: the offset then stays as it was, and the camera does
    // not jump back.
    Place().SetLocalPosition(_offset);
}
}
