// The ways that a pet walks: to its master and after him, home, and about in its cage.
#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "core/Collisions.h"
#include "creatures/AnimalBehavior.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "pets/PetAI.h"
#include "pets/VehiclePet.h"
#include "player/PlayerBehavior.h"
#include "world/TerrainA6.h"

using engine::Routine;
using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using Utils::Collisions;
namespace Maths = Utils::Maths;

namespace {
// A goal counts as reached within this distance on the ground. Steps of speed times time would
// seldom hit the exact point.
constexpr float Arrived = 100;

// Height is left out, so a goal with y = 0, as in a cage, can be compared with a body that stands
// on higher ground.
float GroundDistance(const Vec3& a, const Vec3& b) {
    return glm::distance(Maths::Make2D(a), Maths::Make2D(b));
}

// Whatever isn't a clear Pass counts as touching; where it was hit doesn't matter to the callers.
bool IsTouchingAnything(const Utils::CollisionParam& param) {
    engine::Hit hit;
    return Collisions::TryCapsuleCast(param, hit) != Collisions::RayCastResult::Pass;
}

Vec3 GroundDirection(const Vec3& from, const Vec3& to) {
    return Maths::Normalized(Maths::Make2D(to - from));
}
}

// Marks the pet as placed. Walking home and roaming set the position directly and leave that mark
// as it is.
void PetAI::Locate(const Vec3& newPos, bool randomYaw) {
    AnimalBehavior& body = TargetAnimal();
    body.SetCurrentPosition(newPos);
    if (randomYaw)
        body.TurnToYaw(static_cast<float>(engine::Random::Range(0, 360)), true);
    _isInitiallyLocated = true;
}

void PetAI::TurnTowards(const Vec3& direction) {
    // A zero vector has no yaw, so the pet keeps the one it has.
    if (direction != Vec3(0))
        TargetAnimal().TurnToYaw(Maths::CalcYaw(direction), false);
}

Routine PetAI::SpawnNearMasterDoing() {
    constexpr float SpawnDistanceFromMaster = 1000;
    constexpr int Tries = 30;
    // A new pet stands far away until both the terrain and its master are there.
    co_await engine::Until([this] { return TerrainA6::IsPlayerInitialized() && Master(); });
    Vec3 place;
    // The first free place ends the search: the terrain must not block it and the body must not
    // touch anything. If all 30 tries fail, the last place is taken all the same, so the pet does
    // appear.
    for (int i = 0; i < Tries; ++i) {
        place = GetRandomMasterSurroundingPos(SpawnDistanceFromMaster);
        if (!TerrainA6::IsCollidableMasked(TerrainA6::ClientPositionToWorldPosition(place)) &&
            !IsTouchingAnything(BodyAt(place, Vec3(0))))
            break;
    }
    Locate(place, true);
    SetCurState(TargetAnimal().IsAlive() ? State::Normal : State::Dead);
}

// Several pets go side by side: the first before its master, the next ones to his right and left.
Vec3 PetAI::CalcChasePosition(const SceneObject& master) const {
    constexpr float Step = 20;
    // The integer division pairs the pets: index 0 gives 0 degrees, 1 and 2 give 20 and -20, 3 and
    // 4 give 40 and -40.
    const float angle = static_cast<float>((_myPosIndex + 1) / 2) * (_myPosIndex % 2 ? Step : -Step);
    const Vec3 direction = glm::angleAxis(glm::radians(angle), Vec3(0, 1, 0)) * master.Place().Forward();
    return master.Place().Position() + direction * Vehicle().FollowDistance();
}

// Its head and its tail stay out of walls, too.
Utils::CollisionParam PetAI::BodyAt(const Vec3& position, const Vec3& delta) const {
    constexpr float Widest = 100;  // larger ones get nowhere between houses
    Utils::CollisionParam param = Collisions::CreateCollisionParam(position, delta);
    const AnimalBehavior& body = TargetAnimal();
    // A body of 60 by 140 gets 100, and one smaller than the usual radius keeps the usual one.
    // std::clamp needs that lower bound to be no greater than Widest.
    param.Radius = std::clamp(std::max(body.XRadius(), body.YRadius()), param.Radius, Widest);
    return param;
}

Vec3 PetAI::ProcessCollisionWithSliding(const Vec3& beginPos, const Vec3& delta) const {
    if (delta == Vec3(0))
        return beginPos;
    // Who is already too near gets away with less room.
    constexpr float Skin = 3;
    // The test takes 3 off the radius, so that merely brushing a wall doesn't count as too near.
    // If even the slimmer body touches, the step is made with the usual radius instead, or a wide
    // pet could stay stuck.
    Utils::CollisionParam inner = BodyAt(beginPos, Vec3(0));
    inner.Radius -= Skin;
    const bool isTooNear = IsTouchingAnything(inner);
    return beginPos + Collisions::ProcessSimpleSliding(isTooNear ? Collisions::CreateCollisionParam(beginPos, delta)
                                                                 : BodyAt(beginPos, delta));
}

Routine PetAI::ChaseDoing() {
    constexpr float PenetrateAvoidTime = 10, LeastProgress = 0.7f;
    AnimalBehavior& body = TargetAnimal();
    bool isMoving = false;
    float lastMoveTime = Time::Now, prevTime = Time::Now;
    for (; Master() && !IsInterrupted(); co_await engine::NextFrame()) {
        // The time is measured here from frame to frame. In the first pass it is 0, and so is the
        // way.
        const float dt = Time::Now - std::exchange(prevTime, Time::Now);
        const Vec3 position = body.CurrentPosition();
        const float distance = GroundDistance(position, Master()->Place().Position());
        // Measured to the master himself, though the pet heads for its place in the fan. Near
        // enough ends the chase; too far and it is placed anew beside him.
        if (distance <= Vehicle().FollowDistance() || distance > Vehicle().MaxFollowDistance()) {
            SetCurState(distance <= Vehicle().FollowDistance() ? State::Normal : State::SpawnNearMaster);
            co_return;
        }
        const Vec3 direction = GroundDirection(position, CalcChasePosition(*Master()));
        TurnTowards(direction);
        const float way = MoveSpeed() * dt;
        const Vec3 next = ProcessCollisionWithSliding(position, direction * way);
        // Sliding may shorten a step. Of a way of 10 at least 7 must remain, or the pet counts as
        // blocked and stays where it is. The test for way > 0 keeps the first pass, with no way at
        // all, from counting as blocked.
        if (way > 0 && glm::distance(next, position) < way * LeastProgress) {
            if (std::exchange(isMoving, false))
                CrossFade(Vehicle().StandMotion());
            const auto* master = Master()->Get<PlayerBehavior>();
            const bool waitsOutside = master && master->IsIndoor();
            // lastMoveTime stands still while the pet is blocked. After more than 10 without
            // progress it is placed anew, but not while its master is indoors. When he comes out
            // and it is still blocked, that waiting time counts, so it needn't wait again.
            if (Time::Now - lastMoveTime > PenetrateAvoidTime && !waitsOutside)
                SetCurState(State::SpawnNearMaster);
            continue;
        }
        if (!std::exchange(isMoving, true))
            CrossFade(Vehicle().RunMotion());
        lastMoveTime = Time::Now;
        Locate(next, false);
    }
}

// Ahead, until nothing of it hides him.
Routine PetAI::StepAside() {
    constexpr float Tail = 1.4f, LeastProgress = 0.7f;  // beside the radius
    AnimalBehavior& body = TargetAnimal();
    const Vec3 ahead = Maths::Normalized(Maths::Make2D(body.Place().Forward()));
    // With a largest radius of 100 it walks until it is 140 away, or only as far as the follow
    // distance if that is less, so it doesn't leave the range that ChaseDoing takes for near.
    const float enough = std::min(std::max(body.XRadius(), body.YRadius()) * Tail, Vehicle().FollowDistance());
    CrossFade(Vehicle().WalkMotion());
    while (Master() && !IsInterrupted() &&
           GroundDistance(body.CurrentPosition(), Master()->Place().Position()) < enough) {
        const float way = Vehicle().WalkSpeed() * Time::Delta;
        const Vec3 position = body.CurrentPosition(), next = ProcessCollisionWithSliding(position, ahead * way);
        // A wall ahead ends the walk early; the standing motion below follows in either case.
        if (way > 0 && glm::distance(next, position) < way * LeastProgress)
            break;
        Locate(next, false);
        co_await engine::NextFrame();
    }
    CrossFade(Vehicle().StandMotion());
}

Routine PetAI::ReturnDoing() {
    constexpr float WayHome = 3000;
    // Without a master there is no direction to run away from, so it is removed on the spot.
    if (!Master()) {
        RemovePet();
        co_return;
    }
    CrossFade(Vehicle().RunMotion());
    AnimalBehavior& body = TargetAnimal();
    Vec3 away = GroundDirection(Master()->Place().Position(), body.CurrentPosition());
    // Standing exactly where its master is gives no direction either, and +x serves instead.
    // Otherwise home would be where it already stands.
    away = away == Vec3(0) ? Vec3(1, 0, 0) : away;
    const Vec3 home = body.CurrentPosition() + away * WayHome;
    for (float prevTime = Time::Now; GroundDistance(body.CurrentPosition(), home) > Arrived;
         co_await engine::NextFrame()) {
        const float dt = Time::Now - std::exchange(prevTime, Time::Now);
        const Vec3 direction = GroundDirection(body.CurrentPosition(), home);
        TurnTowards(direction);
        // Walls are not tested, so nothing can keep it from getting home and being removed. The
        // master isn't needed any more either: home was fixed at the start.
        body.SetCurrentPosition(body.CurrentPosition() + direction * MoveSpeed() * dt);
    }
    RemovePet();
}

Vec3 PetAI::CalcRoamingPositionInCage() const {
    return {engine::Random::Range(_minArea.x, _maxArea.x), 0, engine::Random::Range(_minArea.z, _maxArea.z)};
}

Routine PetAI::RoamingInCageDoing() {
    CrossFade(Vehicle().WalkMotion());
    AnimalBehavior& body = TargetAnimal();
    // One goal for each run of this state; the next run draws another. The way is straight, so a
    // pet that starts within the cage's rectangle stays within it without any collision test.
    const Vec3 goal = CalcRoamingPositionInCage();
    float prevTime = Time::Now;
    for (; Master() && !IsInterrupted(); co_await engine::NextFrame()) {
        const float dt = Time::Now - std::exchange(prevTime, Time::Now);
        if (GroundDistance(body.CurrentPosition(), goal) <= Arrived) {
            SetCurState(State::IdleInCage);
            co_return;
        }
        const Vec3 direction = GroundDirection(body.CurrentPosition(), goal);
        TurnTowards(direction);
        body.SetCurrentPosition(body.CurrentPosition() + direction * Vehicle().WalkSpeed() * dt);
    }
}
