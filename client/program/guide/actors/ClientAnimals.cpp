/*
 * Moves animals on the client alone: one class acts for a single animal, the other sends a group
 * of them through a scene. When an animal is idle, DoRandomAction picks a motion by weight or a
 * walk. Each walk goes through MoveTo, which builds timed paths and hands them to the body as a
 * movement message. The group builds its animals from a loaded model when they are due, gives each
 * its way, and removes those that have no path left.
 */
#include "guide/actors/ClientAnimals.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include <glm/geometric.hpp>

#include "assets/AssetBundleManager.h"
#include "core/Maths.h"
#include "core/WeightedCandidate.h"
#include "creatures/AnimalBehavior.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "net/Connections.h"
#include "player/PathMovable.h"
#include "shared/NetworkEnums.h"
#include "sound/SoundManager.h"
#include "world/TerrainA6.h"

using engine::Time;
using engine::Vec3;
using Messages::Location;
namespace Maths = Utils::Maths;

REFLECT(ClientAnimalActor::MotionCandidate, Name, Time, Weight)
REFLECT_COMPONENT(ClientAnimalActor, engine::Component,
                  FIELDS(_motionList, _wanderRadius, _movingMotion, _movingSpeed, _rotateSpeed), CALLS())
REFLECT(ClientAnimalGroup::SpawnInfo, Transform, SpawnTime)
REFLECT_COMPONENT(ClientAnimalGroup, engine::Component,
                  FIELDS(_spawnPrefabName, _spawnList, _moveList, _moveRandomRadius, _spawnSound), CALLS(Play))

namespace {
constexpr float Turn = 2 * std::numbers::pi_v<float>;
constexpr float Pause = 0.1f;  // between a way and what follows

double ServerNow() {
    return Connections::Frontend().GetBufferedServerTime();
}

float YawOf(const AnimalBehavior& body) {
    return Maths::CalcYaw(body.Place());
}

// More often near the middle than at the edge.
Vec3 RandomOffset(float radius) {
    // The square of the share draws the points inwards: with a radius of 100, a share of 0.5 gives
    // a distance of 25, so half of all points lie within a quarter of the radius.
    const float angle = Turn * engine::Random::Value(), share = engine::Random::Value();
    return Vec3(std::cos(angle), 0, std::sin(angle)) * share * share * radius;
}
}

AnimalBehavior& ClientAnimalActor::Body() const {
    return *Object().Get<AnimalBehavior>();
}

void ClientAnimalActor::OnCreate() {
    Body().SetServerSideRootMotionEnable(false);
}

bool ClientAnimalActor::HasMovingPath() const {
    return Body().PathMovable().HasMovingPath();
}

void ClientAnimalActor::OnFrame() {
    // The time starts at 0, so the first frame may already choose an action. A negative time is
    // never due.
    const bool isTime = _nextActionTime >= 0 && Time::Now >= _nextActionTime;
    if (!HasMovingPath() && (isTime || !Body().IsAnimPlaying()))
        DoRandomAction();
}

void ClientAnimalActor::DoRandomAction() {
    // Null when there is nothing to choose from; the animal then goes on as it is.
    const MotionCandidate* action = WeightedCandidate::Select(_motionList);
    if (!action)
        return;
    // The moving motion in the list stands for a walk. With a radius of 0 it is played on the spot
    // like the others.
    if (action->Name == _movingMotion && _wanderRadius > 0)
        return Wander();
    AnimalBehavior& body = Body();
    const float fadeTime = body.GetFadeTime(action->Name);
    const float length = body.CrossFade(action->Name, fadeTime, action->Time > 0, 0, 1);
    // A repeated motion lasts for its set time. One that plays once is left early by its fade
    // time, so that the next can blend in: a length of 2 seconds with a fade of 0.3 gives 1.7.
    _nextActionTime = Time::Now + (action->Time > 0 ? action->Time : length - fadeTime);
}

void ClientAnimalActor::TakeBasePosition() {
    // Only the first call takes the place, so later walks don't shift it. A base that was set from
    // outside is kept as well.
    if (std::exchange(HasBasePosition, true))
        return;
    BasePosition = Body().CurrentPosition();
    BaseYaw = YawOf(Body());
}

// --- Its ways

// To the other side of its place.
void ClientAnimalActor::Wander() {
    float angle = Turn * engine::Random::Value();
    if (HasBasePosition) {
        const Vec3 away = Maths::Normalized(Maths::Make2D(Body().CurrentPosition() - BasePosition));
        angle = std::atan2(away.x, away.z) + Turn / 4 + engine::Random::Value() * Turn / 2;
    }
    // Has to come before the goal is worked out: on the first walk the base is where the animal
    // stands now. As goals lie on a circle around the base and not around the animal, it doesn't
    // drift away over many walks.
    TakeBasePosition();
    const Vec3 goal = BasePosition + Vec3(std::cos(angle), 0, std::sin(angle)) * _wanderRadius;
    MoveTo({goal});
}

// Lays one movement for each target, and each starts at the yaw and time with which the one before
// ended. Without targets nothing changes, and no base is taken.
void ClientAnimalActor::MoveTo(const std::vector<Vec3>& moveTarget) {
    if (moveTarget.empty())
        return;
    TakeBasePosition();
    AnimalBehavior& body = Body();
    const double now = ServerNow();
    // Paths are in world positions, while the body and the targets give client positions, so both
    // are converted.
    Vec3 place = TerrainA6::ClientPositionToWorldPosition(body.CurrentPosition());
    float yaw = YawOf(body);
    double time = now;
    Messages::Move move;
    for (const Vec3& target : moveTarget) {
        const Vec3 goal = TerrainA6::ClientPositionToWorldPosition(target);
        // The reference holds only until the next emplace_back, so what is needed from it is read
        // at once.
        const Messages::Movement& movement = move.Movements.emplace_back(GenerateMovement(place, yaw, time, goal));
        place = goal;
        yaw = movement.Path.back().Yaw;
        time = movement.Path.back().Time;
    }
    body.HandleMoveMsg(move);
    // The path runs on the server's clock and the next action on the local one, so only the length
    // of the way is carried over.
    _nextActionTime = Time::Now + static_cast<float>(time - now) + Pause;
}

Messages::Movement ClientAnimalActor::GenerateMovement(const Vec3& start, float yaw, double time,
                                                       const Vec3& goal) const {
    return {.MotionName = _movingMotion,
            .MotionOption = NetworkEnums::LOOPING | NetworkEnums::SNAP_ANGLE_BEGIN,
            .PlaybackRate = 1,
            .RotSpeed = _rotateSpeed,
            .Path = GeneratePath(start, yaw, time, goal)};
}

// Walks towards the goal in steps, turning a little in each, until it lies straight ahead. With a
// speed and a turning rate of 100 and a goal 500 away at 90 degrees, the first step turns by 50
// degrees and moves 30: half a second at a share of 0.6.
std::vector<Location> ClientAnimalActor::GeneratePath(const Vec3& start, float yaw, double time,
                                                      const Vec3& goal) const {
    constexpr std::size_t MostPoints = 100;
    constexpr float Step = 0.5f, Ahead = 1, Slowest = 0.2f;
    const auto at = [](const Vec3& place, float direction, double when) {
        return Location{.Position = {place.x, place.z}, .Yaw = direction, .Time = when};
    };
    std::vector<Location> path{at(start, yaw, time)};
    for (Vec3 place = start;;) {
        const Vec3 rest = Maths::Make2D(goal - place);
        const float distance = glm::length(rest);
        const float goalYaw = Maths::CalcYaw(rest);
        const float aside = Maths::DistanceAngDeg(yaw, goalYaw);
        // Within one degree the rest is a single straight line, however long: 300 at a speed of
        // 100 takes 3 seconds.
        if (aside < Ahead) {
            path.push_back(at(goal, goalYaw, time + distance / _movingSpeed));
            return path;
        }
        // Ends short of a goal that is within a second's walk but still off to the side, as the
        // animal might otherwise circle it. The limit on points ends any other way that never
        // lines up: 100 points are 99 steps, or 49.5 seconds.
        if (distance <= _movingSpeed || path.size() >= MostPoints)
            return path;
        // Near the goal it turns faster, from the normal rate at two seconds' walk up to nearly
        // 1.5 times that at one. At a speed of 100 and a distance of 150 the factor is 1.25.
        const float rate =
            distance <= 2 * _movingSpeed ? _rotateSpeed * (2 - distance / (2 * _movingSpeed)) : _rotateSpeed;
        const float most = rate * Step;
        yaw += std::clamp(Maths::NormalizeAngDeg(goalYaw - yaw), -most, most);
        // Uses the angle from before this turn. A goal straight behind leaves a fifth of the
        // speed, and one nearly ahead almost all of it.
        const float share = Slowest + (1 - Slowest) * std::max(0.0f, 1 - aside / 180);
        place += Maths::CalcDirectionFromYaw(yaw) * _movingSpeed * Step * share;
        time += Step;
        path.push_back(at(place, yaw, time));
    }
}

void ClientAnimalActor::Suicide() {
    _nextActionTime = -1;
    Body().Disappear();
}

// --- Those who pass by

void ClientAnimalGroup::OnCreate() {
    SoundManager::PrepareEvent(_spawnSound);
    // The model may come after Play was called, so CoSpawn checks for it in each frame.
    AssetBundleManager::RequestAsset<engine::Document>(*this, _spawnPrefabName,
                                                       [this](const auto& model) { _cachedPrefab = model; });
}

void ClientAnimalGroup::Play() {
    if (!std::exchange(_isPlayed, true))
        StartRoutine(CoSpawn());
}

engine::Routine ClientAnimalGroup::CoSpawn() {
    // Times count from here even while the model is loading. If it comes after 3 seconds, animals
    // due at 0 and 2 appear in the same frame.
    const float begin = Time::Now;
    SoundManager::PlayEvent(_spawnSound);
    while (!_spawnList.empty()) {
        if (_cachedPrefab)
            std::erase_if(_spawnList, [&](const SpawnInfo& info) {
                const bool isDue = info.SpawnTime <= Time::Now - begin;
                if (isDue)
                    Spawn(info);
                return isDue;
            });
        co_await engine::NextFrame();
    }
}

void ClientAnimalGroup::Spawn(const SpawnInfo& info) {
    engine::SceneObject& object = _cachedPrefab->Build();
    auto* animal = object.Get<ClientAnimalActor>();
    // The object already exists at this point, so it has to be destroyed again on failure.
    if (!animal || !info.Transform) {
        engine::Log::Error(engine::Concat(_spawnPrefabName, " can't pass by: it is no ClientAnimalActor"));
        return engine::Destroy(object);
    }
    // Must come before MoveTo, which starts the way at the present place of the body.
    object.Place().SetPosition(info.Transform->Place().Position());
    object.Place().SetRotation(info.Transform->Place().Rotation());
    std::vector<Vec3> way;
    // Each animal gets its own offsets, so they don't all tread the same line. Places that are
    // gone are left out.
    for (const auto& place : _moveList)
        if (place)
            way.push_back(place->Place().Position() + RandomOffset(_moveRandomRadius));
    animal->MoveTo(way);
    _animals.emplace_back(animal);
}

void ClientAnimalGroup::OnFrame() {
    // One that has arrived is told to disappear and dropped from the list at once, so it is told
    // only once. Animals that were destroyed elsewhere are dropped too.
    std::erase_if(_animals, [](const engine::Ref<ClientAnimalActor>& animal) {
        const bool isThere = animal && !animal->HasMovingPath();
        if (isThere)
            animal->Suicide();
        return !animal || isThere;
    });
}
