// How the guide's dog walks and turns. Its motions may carry the body away from where the dog stands: a new one begins
// where the one before has left the body, so that it never jumps.
#include <algorithm>
#include <deque>

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

#include "core/Collisions.h"
#include "core/Maths.h"
#include "creatures/AnimalBehavior.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/physics/Physics.h"
#include "guide/actors/GridPathFinder.h"
#include "guide/actors/NpcAIDog.h"
#include "world/TerrainA6.h"

using engine::Routine;
using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using Utils::Collisions;
namespace Maths = Utils::Maths;

namespace {
// Ground that isn't loaded yet may be anything: it counts as free.
bool IsBlocked(const Point2& tile) {
    const std::uint8_t ground = TerrainA6::TilePositionToRawBiome(tile);
    return ground != 255 &&
           (TerrainA6::IsCollidableMasked(ground) || TerrainA6::IsWater(TerrainA6::GetUnmaskedBiome(ground)));
}

bool IsSomethingBetween(const Vec3& from, const Vec3& to) {
    engine::Hit hit;
    return Collisions::TryCapsuleCast(Collisions::CreateCollisionParam(from, Maths::Make2D(to - from)), hit) ==
           Collisions::RayCastResult::Blocked;
}

// Half a tile around each building stays free, since corners are cut on the way.
bool IsBuiltUp(const Point2& tile) {
    // A cast with no movement: it asks what touches a capsule standing on the tile. Anything but
    // Pass counts, whereas IsSomethingBetween asks for Blocked alone.
    Utils::CollisionParam body =
        Collisions::CreateCollisionParam(TerrainA6::TilePositionToClientPosition(tile, true), Vec3(0));
    body.Radius = TerrainA6::SingleTileSize / 2;
    engine::Hit hit;
    return Collisions::TryCapsuleCast(body, hit) != Collisions::RayCastResult::Pass;
}

// Around buildings where there is room nearby. Ends with the target itself; empty when there is no way.
std::deque<Vec3> FindWay(const Vec3& from, const Vec3& target) {
    const Point2 start(TerrainA6::ClientPositionToTilePosition(from));
    const Point2 end(TerrainA6::ClientPositionToTilePosition(target));
    constexpr int Aside = 8;
    // Keeps the first search within 8 tiles of the rectangle between start and end: from x 10 to x
    // 14 it may use x 2 to 22. Being tested first, it also limits the casts of IsBuiltUp to that
    // area.
    const auto isOutOfReach = [&](const Point2& tile) {
        return tile.x < std::min(start.x, end.x) - Aside || tile.x > std::max(start.x, end.x) + Aside ||
               tile.y < std::min(start.y, end.y) - Aside || tile.y > std::max(start.y, end.y) + Aside;
    };
    std::vector<Point2> tiles = GridPathFinder([&](const Point2& tile) {
                                    return isOutOfReach(tile) || IsBlocked(tile) || IsBuiltUp(tile);
                                }).FindPath(start, end);
    // The second try goes by the ground alone and without the limit on the area, so this way may
    // lead through buildings.
    if (tiles.empty())
        tiles = GridPathFinder(IsBlocked).FindPath(start, end);
    std::deque<Vec3> way;
    if (tiles.empty())
        return way;
    // The start tile is left out, or the dog would first walk back to it. When start and end are
    // the same tile nothing remains here, and the way is the target alone.
    for (const Point2& tile : std::span(tiles).subspan(1))
        way.push_back(TerrainA6::TilePositionToClientPosition(tile, true));
    way.push_back(target);
    return way;
}
}

bool NpcAIDog::IsTurnNeeded(const Vec3& target) const {
    // In degrees: with the default limit of 120, a dog facing 10 whose target lies at 170 needs
    // the turning clip; for one at 100, TurnTowards is enough.
    const float yaw = Maths::CalcYawWithTarget(target, Place().Position());
    return Maths::DistanceAngDeg(yaw, TargetAnimal().CurrentYaw()) > _turnMotionAcivateAngle;
}

void NpcAIDog::TurnTowards(const Vec3& target) {
    TargetAnimal().TurnToYaw(Maths::CalcYawWithTarget(target, Place().Position()), false);
}

// The motion is taken by value, as in the other routines here, because a reference could dangle
// while the routine is suspended. Without a clip state it doesn't wait at all.
Routine NpcAIDog::CoPlay(std::string motion, float lessTime) {
    TargetAnimal().PlayAndFitLocation(motion, false, 0, 1);
    if (const engine::ClipState* state = TargetAnimal().GetCurAnimState())
        co_await engine::Seconds(state->Length() - lessTime);
}

Routine NpcAIDog::CoBeginMotion(std::string motion, Vec3 target, float fadeTime) {
    if (IsTurnNeeded(target))
        co_await CoTurnAndCrossFadeMotion(motion, fadeTime);
    else
        CrossFadeAndFitLocation(motion, fadeTime);
}

void NpcAIDog::CrossFadeAndFitLocation(const std::string& motion, float fadeTime) {
    AnimalBehavior& body = TargetAnimal();
    // A motion that is already playing goes on, since fading to it again would start it from the
    // beginning.
    if (const engine::ClipState* state = body.GetCurAnimState(); state && state->Name == motion)
        return;
    const Vec3 before = body.Bip001Transform()->Place().Position();
    // The new clip may hold the root bone elsewhere. Sampling applies the pose at once, so the
    // shift can be measured and taken back in the same frame: a bone carried 30 units forward puts
    // the dog 30 units back.
    body.CrossFade(motion, fadeTime, true, 0, 1);
    if (body.Anim())
        body.Anim()->Sample();
    body.SetCurrentPosition(body.CurrentPosition() +
                            Maths::Make2D(before - body.Bip001Transform()->Place().Position()));
}

Routine NpcAIDog::CoTurnAndCrossFadeMotion(std::string afterTurnMotion, float fadeTime) {
    AnimalBehavior& body = TargetAnimal();
    body.CrossFade(_turnMotion, fadeTime, false, 0, 1);
    if (const engine::ClipState* state = body.GetCurAnimState())
        co_await engine::Seconds(state->Length());
    // The dog gets the direction in which the clip has left the body, not that of the target;
    // TurnTowards makes up the difference in the frames after it.
    FixUpRootBoneAndCrossFadeMotion(afterTurnMotion, fadeTime);
}

// The body has turned and the dog has not: now the dog takes over its place and direction.
void NpcAIDog::FixUpRootBoneAndCrossFadeMotion(const std::string& motion, float fadeTime) {
    AnimalBehavior& body = TargetAnimal();
    const SceneObject& root = *body.Bip001Transform();
    const glm::mat4 turned = root.Place().World();
    body.Play(_standMotion, true, 0, 1);
    if (body.Anim())
        body.Anim()->Sample();
    // The bone's pose relative to the dog while standing. As bone = dog * standing, the dog has to
    // be put at turned * inverse(standing) for the standing bone to land where the turn has left
    // it.
    const glm::mat4 standing = glm::inverse(Object().Place().World()) * root.Place().World();
    const Maths::Placement place = Maths::DecomposeMatrix(turned * glm::inverse(standing));
    body.TurnToYaw(Maths::CalcYaw(place.Rotation * Vec3(0, 0, 1)), true);
    body.SetCurrentPosition(Maths::Make2D(place.Position));
    body.CrossFade(motion, fadeTime, true, 0, 1);
}

// The target is a function, asked again in each frame, so that it can follow a moving player. The
// walk ends when the master is gone, the routine is interrupted, the transition returns true or,
// with endAtReached, less than 100 units from the target.
Routine NpcAIDog::CoMoveTo(Target target, Transition transition, std::string motion, float speed, bool endAtReached,
                           float fadeTime) {
    constexpr float Reached = 100, SecondsBetweenLooks = 0.5f;
    AnimalBehavior& body = TargetAnimal();
    bool isMoving = false;
    float prevTime = Time::Now, nextLookAt = 0;
    std::deque<Vec3> detour;
    for (; Master() && !(transition && transition()); co_await engine::NextFrame()) {
        if (!std::exchange(isMoving, true)) {
            if (IsTurnNeeded(target())) {
                co_await CoTurnAndCrossFadeMotion(motion, fadeTime);
                // The turn has taken time of its own. Counted into dt, one second of turning at
                // speed 500 would make the first step a leap of 500 units.
                prevTime = Time::Now;
            } else {
                CrossFadeAndFitLocation(motion, fadeTime);
            }
        }
        if (IsInterrupted())
            co_return;
        const float dt = Time::Now - std::exchange(prevTime, Time::Now);
        const Vec3 way = Maths::Make2D(target() - body.CurrentPosition());
        if (endAtReached && glm::length(way) < Reached)
            co_return;
        if (Time::Now >= nextLookAt) {
            nextLookAt = Time::Now + SecondsBetweenLooks;
            // The way is judged afresh every half second, because the target may have moved. With
            // nothing in between the detour stays empty and the dog goes straight.
            detour.clear();
            if (IsSomethingBetween(body.CurrentPosition(), target()))
                detour = FindWay(body.CurrentPosition(), target());
        }
        while (detour.size() > 1 && glm::length(Maths::Make2D(detour.front() - body.CurrentPosition())) < Reached)
            detour.pop_front();
        // The last point is the target as it was when the way was found, so the present one takes
        // its place.
        const Vec3 next = detour.size() > 1 ? detour.front() : target();
        TurnTowards(next);
        body.SetCurrentPosition(body.CurrentPosition() +
                                Maths::Normalized(Maths::Make2D(next - body.CurrentPosition())) * speed * dt);
    }
}

// It waits for who falls behind.
bool NpcAIDog::CheckWalk(bool wasLastMoveWalk) const {
    // Two limits keep the dog from changing its gait back and forth: with the defaults it starts
    // to walk beyond 600 units and runs again at 400 or less. It also runs whenever the player is
    // as near to the goal as the dog, or nearer.
    constexpr float Tolerance = 100;
    return DistanceMasterToPOI() > DistanceToPOI() &&
           DistanceToMaster() > _walkToPOIDistance + (wasLastMoveWalk ? -Tolerance : Tolerance);
}

Routine NpcAIDog::CoLeadToPOI() {
    constexpr float FadeTime = 0.1f, NextWaypoint = TerrainA6::SingleTileSize;
    AnimalBehavior& body = TargetAnimal();
    std::deque<Vec3> way = FindWay(body.CurrentPosition(), POIClientPosition());
    if (way.empty()) {
        SetCurState(State::Chase);
        co_return;
    }

    bool isMoving = false, isWalking = false;
    float prevTime = Time::Now;
    for (; Master(); co_await engine::NextFrame()) {
        const bool hasChanged = std::exchange(isWalking, CheckWalk(isWalking)) != isWalking;
        const std::string& motion = isWalking ? _walkMotion : _runMotion;
        if (!std::exchange(isMoving, true)) {
            co_await CoBeginMotion(motion, way.front(), FadeTime);
            prevTime = Time::Now;
        } else if (hasChanged) {
            CrossFadeAndFitLocation(motion, FadeTime);
        }
        if (IsInterrupted() || MoveToPOITransitions())
            co_return;
        const float dt = Time::Now - std::exchange(prevTime, Time::Now);
        TurnTowards(way.front());
        const Vec3 step = Maths::Make2D(way.front() - body.CurrentPosition());
        // The last point is never dropped, so way.front() stays valid; MoveToPOITransitions judges
        // the arrival.
        if (glm::length(step) < NextWaypoint && way.size() > 1)
            way.pop_front();
        body.SetCurrentPosition(body.CurrentPosition() +
                                Maths::Normalized(step) * (isWalking ? _walkSpeed : _runSpeed) * dt);
    }
}

Routine NpcAIDog::BarkToPlayer(float duration) {
    co_await CoBeginMotion(_barkMotion, MasterPos(), 0.1f);
    // The time starts after the turn, so a turn doesn't shorten the barking.
    for (const float end = Time::Now + duration; Time::Now < end; co_await engine::NextFrame())
        TurnTowards(MasterPos());
}
