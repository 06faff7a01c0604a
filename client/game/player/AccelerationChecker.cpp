/*
 * Turns the device's acceleration readings into a smoothed tilt, signals for stillness and
 * shaking, and a lean of the camera. OnPhysicsStep drives it all: it fills one ring with readings
 * and another with the differences between them, hands the summed differences to the two checks,
 * then leans the camera. Steps are skipped until the loading curtain starts to fade.
 */
#include "player/AccelerationChecker.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/input/FrameInput.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"
#include "ui/UIManager.h"

using engine::Vec2;
using engine::Vec3;

REFLECT_COMPONENT(AccelerationChecker, engine::Component,
                  FIELDS(_acceleractionCameraLean, _moveDirectionCameraLean, _cameraLeanSpeed, _equilibriumThershold),
                  CALLS())

namespace {
constexpr float StepTime = 0.02f;
}

// Overwrites the oldest value. Unused slots are zero, so an average over the ring takes 20 steps
// to reach full strength.
void AccelerationChecker::Ring::Add(const Vec3& value) {
    Values[Next] = value;
    Next = (Next + 1) % Values.size();
}

Vec3 AccelerationChecker::Ring::Sum() const {
    return std::accumulate(Values.begin(), Values.end(), Vec3(0));
}

Vec3 AccelerationChecker::Acceleration() {
    return HasInstance() ? Instance()->_filteredAcc : Vec3(0);
}

void AccelerationChecker::OnAwake() {
    auto* curtains = UIManager::FindScript<LoadingCurtainGroup>();
    _isLoading = curtains && !curtains->IsFadeoutStarted();
    if (_isLoading)
        curtains->FadeOutStarted.Add(*this, [this] { _isLoading = false; });
}

void AccelerationChecker::OnDestroyed() {
    if (Used)
        MainCamera::Lean = Vec3(0);
}

void AccelerationChecker::OnPhysicsStep() {
    if (_isLoading)
        return;
    const Vec3 before = std::exchange(_curAcc, engine::CurrentInput().Acceleration);
    _accFilter.Add(_curAcc);
    _filteredAcc = _accFilter.Sum() / static_cast<float>(_accFilter.Values.size());
    // Successive differences cancel out, so their sum is this reading minus the one 20 steps ago:
    // a slow drift counts as well as a jerk.
    _diff.Add(_curAcc - before);
    const Vec3 change = _diff.Sum();
    CheckEquilibrium(change);
    CheckShake(change);
    LeanCamera();
}

// The device has to calm down before the next time.
void AccelerationChecker::CheckShake(const Vec3& change) {
    // Compared with a squared length, so a change must exceed about 2.24 g.
    constexpr float Hard = 5;
    constexpr int Long = 10;
    _shakeLevel = std::clamp(_shakeLevel + (glm::dot(change, change) > Hard ? 1 : -1), 0, Long);
    if (_shakeLevel == 0)
        _isShaken = false;
    if (_shakeLevel == Long && !std::exchange(_isShaken, true))
        Shaken();
}

// Signals on a crossing of the threshold, not while the state lasts.
void AccelerationChecker::CheckEquilibrium(const Vec3& change) {
    const Vec3 size = glm::abs(change);
    const float largest = std::max({size.x, size.y, size.z});
    if (_isEquilibrium && largest > _equilibriumThershold) {
        _isEquilibrium = false;
        BrokenEquilibrium();
    } else if (!_isEquilibrium && largest < _equilibriumThershold) {
        _isEquilibrium = true;
        ComebackEquilibrium();
    }
}

void AccelerationChecker::LeanCamera() {
    Vec3 target(0);
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (const Vec3 direction = player ? player->MoveDir : Vec3(0); direction != Vec3(0)) {
        const float angle = std::atan2(direction.z, direction.x) - 0.7853982f;  // from the way up the screen
        target = Vec3(Vec2(std::cos(angle), std::sin(angle)) * _moveDirectionCameraLean, 0);
    }
    // At 2 degrees a second, an axis moves by at most 0.04 degrees a step.
    const Vec3 most(_cameraLeanSpeed * StepTime);
    _moveCamLeanAngle += glm::clamp(target - _moveCamLeanAngle, -most, most);
    // Nobody holds a phone flat: half-way up counts as level.
    const Vec2 tilt = _filteredAcc == Vec3(0) ? Vec2(0) : Vec2(_filteredAcc.y - 0.5f, _filteredAcc.x);
    // A y reading of 0.75 gives a tilt of 0.25 and a lean of 0.25 * 4 * 0.5 = 0.5 degrees about x.
    MainCamera::Lean = _moveCamLeanAngle + Vec3(_acceleractionCameraLean * tilt * 0.5f, 0);
}
