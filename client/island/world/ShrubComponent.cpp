/*
 * Bends a sprite by moving its vertices sideways, the more the higher they are. Shake and the wind
 * share _shakenVertices, and pushing goes first: while _isShaking is set, the gust runs on without
 * touching the mesh. Shake adds to the last shape, whereas the wind starts from the base shape in
 * each frame.
 */
#include "world/ShrubComponent.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/SceneObject.h"
#include "engine/routines/Routine.h"
#include "world/KSprite.h"
#include "world/NaturalObject.h"
#include "world/SpriteManager.h"
#include "world/Viewer.h"
#include "world/WindManager.h"

using engine::Vec3;

// Fetches the present vertices if none are held; false means that the sprite has none yet.
bool ShrubComponent::PrepareVertices() {
    if (_shakenVertices.empty())
        _shakenVertices = KSprite()->GetMeshVertices();
    return !_shakenVertices.empty();
}

void ShrubComponent::Restore() {
    _shakenVertices = KSprite()->GetBaseVertices();
    KSprite()->SetMeshVertices(_shakenVertices);
}

void ShrubComponent::Shake(bool shake) {
    if (!shake) {
        // Restores once, so further calls with false do nothing and leave a gust its shape.
        if (std::exchange(_isShaking, false))
            Restore();
        return;
    }
    if (!PrepareVertices())
        return;
    _isShaking = true;
    const SpriteManager& look = *SpriteManager::Instance();
    constexpr float StepsInASecond = 30;  // the amplitude is that of one step
    // Scaled by the frame's time, as the bend adds up from call to call: the factor is 1 at 30
    // frames a second and 0.5 at 60.
    const float bend = look.BushWhackAmplitude * std::sin(engine::Time::Now * look.BushWhackFrequency) *
                       engine::Time::Delta * StepsInASecond;
    for (Vec3& vertex : _shakenVertices)
        vertex.x += bend * std::max(0.0f, vertex.y);  // the foot stays
    KSprite()->SetMeshVertices(_shakenVertices);
}

void ShrubComponent::Sway(float windTime) {
    // One gust at a time, and none begins while the shrub is being pushed.
    if (!_isWindy && !_isShaking && Natural.Object().IsActive() && PrepareVertices())
        Natural.StartRoutine(SwayInWind(windTime));
}

engine::Routine ShrubComponent::SwayInWind(float windTime) {
    _isWindy = true;
    constexpr float Speed = 1000;  // of the gust, in units a second
    const Viewer* viewer = Viewer::Current();
    const float ahead = viewer ? Position().x - viewer->CurrentPosition().x : 0;
    // Negative time is the wait for the gust. A shrub 500 units further along x than the player
    // starts at -1.5, one 500 units behind at -0.5; beyond 1000 behind, it starts in the middle of
    // the gust.
    for (float time = -1 - ahead / Speed; time < windTime; time += engine::Time::Delta) {
        // The wind's curve is read by the share of the gust that has passed, from 0 up to 1.
        if (time >= 0 && !_isShaking)
            SwayVertices(WindManager::Instance()->GetWindValue(time / windTime));
        co_await engine::NextFrame();
    }
    // While somebody pushes, the shape is left to Shake, which restores it when he stops.
    if (!_isShaking)
        Restore();
    _isWindy = false;
}

void ShrubComponent::SwayVertices(float wind) {
    const std::vector<Vec3> base = KSprite()->GetBaseVertices();
    _shakenVertices = base;
    for (Vec3& vertex : _shakenVertices)
        vertex.x += wind * std::max(0.0f, vertex.y);
    KSprite()->SetMeshVertices(_shakenVertices);
}

// Forgets the state but leaves the sprite's mesh alone; PrepareVertices fetches the vertices anew.
void ShrubComponent::Reset() {
    _isWindy = _isShaking = false;
    _shakenVertices.clear();
}
