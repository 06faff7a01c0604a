/*
 * Turns a door leaf according to the players in its trigger. A player's entry picks the side and
 * stops a closing swing, continued contact moves the leaf towards that side, and when the count of
 * players falls to zero, Close lets it swing out.
 */
#include "buildings/kinds/DoorOpener.h"

#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/physics/Collider.h"
#include "engine/routines/Routine.h"

REFLECT_COMPONENT(DoorOpener, engine::Component, FIELDS(_doorTarget), CALLS())

using engine::Time;

namespace {
bool IsPlayer(const engine::Collider& other) {
    return other.Object().Tag == "Player";
}
}

void DoorOpener::OnContactBegin(engine::Collider& other) {
    if (!IsPlayer(other))
        return;
    constexpr float OpenYaw = 80;
    ++_overlappedCount;
    const engine::Vec3 fromPlayer = Place().Position() - other.Object().Place().Position();
    _openTargetYaw = glm::dot(fromPlayer, Place().Right()) >= 0 ? -OpenYaw : OpenYaw;
    _fullyOpen = false;
    _closeRoutine.Stop();
}

void DoorOpener::OnContact(engine::Collider&) {
    if (_fullyOpen || !_doorTarget || _overlappedCount == 0)
        return;
    constexpr float Speed = 300;  // degrees a second
    const float yaw = Utils::Maths::NormalizeAngDeg(_doorTarget->Place().LocalEulerAngles().y);
    const float left = _openTargetYaw - yaw, step = Speed * Time::Delta;
    // The last step snaps: at 77 with 80 as the target and a step of 6, only 3 are left, so it
    // lands on 80 instead of passing it.
    _fullyOpen = std::abs(left) <= step;
    SetYaw(_fullyOpen ? _openTargetYaw : yaw + std::copysign(step, left));
}

void DoorOpener::OnContactEnd(engine::Collider& other) {
    // The player test comes first, so other objects that leave do not lower the count.
    if (IsPlayer(other) && --_overlappedCount == 0)
        _closeRoutine.Start(*this, Close());
}

// Nobody tells it who leaves meanwhile, and whoever is still there then comes anew.
void DoorOpener::OnDisable() {
    _overlappedCount = 0;
    SetYaw(0);
}

// It swings through, back and forth, ever less.
engine::Routine DoorOpener::Close() {
    constexpr float Frequency = 5, Damping = 90, AtRest = 0.1f;
    _fullyOpen = false;
    const float initial = _doorTarget ? Utils::Maths::NormalizeAngDeg(_doorTarget->Place().LocalEulerAngles().y) : 0;
    float amplitude = std::abs(initial);
    for (float elapsed = 0; amplitude > AtRest && _doorTarget; co_await engine::NextFrame()) {
        // The loss shrinks with the amplitude: from 80 with a Delta of 0.02, the first frame takes
        // off 0.02 * 90 * 80 / 80 = 1.8 and leaves 78.2. The loop is entered only when the initial
        // yaw exceeds AtRest, so the divisor is not zero.
        amplitude = std::max(0.0f, amplitude - Time::Delta * Damping * amplitude / std::abs(initial));
        elapsed += Time::Delta * Frequency;
        SetYaw(std::cos(elapsed) * std::copysign(amplitude, initial));
    }
    SetYaw(0);
}

void DoorOpener::SetYaw(float degrees) {
    if (_doorTarget)
        _doorTarget->Place().SetLocalEulerAngles({0, degrees, 0});
}
