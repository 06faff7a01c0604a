/*
 * Each firefly runs a routine that sleeps from one border of the night to the next and switches
 * its particle on or off. The particle plays while the object is active, the time is right and the
 * shared option allows it; UpdateParticle weighs these three and is called whenever one may have
 * changed.
 */
#include "world/Firefly.h"

#include <cmath>

#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/routines/Routine.h"
#include "render/particles/ParticleManager.h"
#include "world/TimeGauge.h"

using engine::Random::Range;

REFLECT_COMPONENT(Firefly, engine::Component, FIELDS(), CALLS())

namespace {
// Night lasts from 20:00 to 5:00, and each firefly is up to an hour early or late.
constexpr float StartTime = 20.0f / 24, EndTime = 5.0f / 24, RandomInterval = 1.0f / 24;
}

bool Firefly::IsActiveTime(float time) {
    // The night passes midnight, so either side is enough.
    return time > StartTime || time < EndTime;
}

void Firefly::ChangeFireflyOption(bool allow) {
    _particleAllowed = allow;
    for (Firefly* firefly : engine::World::Current().FindAll<Firefly>())
        firefly->UpdateParticle();
}

void Firefly::OnEnable() {
    StartRoutine(WatchTime());
}

// Not all of them come out at the same moment.
engine::Routine Firefly::WatchTime() {
    while (true) {
        // The shift may push the time below 0 or above 1; both still count as night.
        const float time = TimeGauge::GetNormalizedTime() + Range(-RandomInterval, RandomInterval);
        _isActiveTime = IsActiveTime(time);
        UpdateParticle();
        // Part of a day until the next border. At 0.9 it is night and 5/24 - 0.9 = -0.692, so a
        // day is added: 0.308, or about 7.4 hours. A fresh shift after waking may fall short of
        // the border again, and then it just sleeps for the rest.
        const float rest = (_isActiveTime ? EndTime : StartTime) - time;
        co_await engine::Seconds(TimeGauge::GetRealTimeFromNormalizedTime(rest < 0 ? rest + 1 : rest));
    }
}

void Firefly::UpdateParticle() {
    if (!IsActive() || !_isActiveTime || !_particleAllowed) {
        // An id of 0 means that nothing plays, so the next call that is allowed to will emit anew.
        ParticleManager::Stop(std::exchange(_particleId, 0), false);
        return;
    }
    constexpr float HalfTile = 100;
    if (_particleId == 0)
        _particleId = ParticleManager::Emit("Particle/FX_Prop_FireFly_01.prefab",
                                            {.Position = {Range(-HalfTile, HalfTile), 0, Range(-HalfTile, HalfTile)},
                                             .FollowingParent = &Object(),
                                             .UseLocalPosition = true,
                                             .Limit = false});
}

void Firefly::OnDisable() {
    StopAllRoutines();
    // Cleared so that a change of the option can't bring the particle back; OnEnable starts a new
    // watch that finds the time again.
    _isActiveTime = false;
    ParticleManager::Stop(std::exchange(_particleId, 0), false);
}
