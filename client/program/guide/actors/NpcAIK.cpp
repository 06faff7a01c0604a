/*
 * Moves a character around the local player as a small state machine with three states. OnStart
 * waits for terrain and player, then places him at a start point that RunDoing later uses as its
 * goal. NormalDoing switches to Chase when the player is too far away, ChaseDoing runs until
 * StepTowards reports him near and switches back, and Run ends by destroying the object. The
 * states share _victim, which OnBeforeDoingState refreshes and which may be null.
 */
#include "guide/actors/NpcAIK.h"

#include "creatures/AnimalBehavior.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "player/PlayerBehavior.h"
#include "render/bones/BoneLookAtTarget.h"
#include "world/TerrainA6.h"

using engine::Routine;
using engine::Time;
namespace Maths = Utils::Maths;

REFLECT_COMPONENT(NpcAIK, engine::Component,
                  FIELDS(_standMotion, _moveMotion, _engageDistance, _moveSpeed, _appearDiatanceFromPlayer), CALLS())

AnimalBehavior& NpcAIK::TargetAnimal() const {
    return *Object().Get<AnimalBehavior>();
}

void NpcAIK::CrossFade(const std::string& motion) {
    constexpr float FadeTime = 0.1f;
    TargetAnimal().CrossFade(motion, FadeTime, true, 0, 1);
}

void NpcAIK::DefineStates() {
    // The standing motion belongs to Entered because NormalDoing is a short poll; the two running
    // states start their motion inside their own routine.
    AddState(State::Normal,
             {.Entered = [this] { CrossFade(_standMotion); }, .Doing = [this] { return NormalDoing(); }});
    AddState(State::Chase, {.Doing = [this] { return ChaseDoing(); }});
    AddState(State::Run, {.Doing = [this] { return RunDoing(); }});
}

Routine NpcAIK::OnStart() {
    constexpr const char* GuideId = "666";
    AnimalBehavior& body = TargetAnimal();
    body.EntityId = GuideId;
    // His position is set by StepTowards, so root motion from the server side is turned off.
    body.SetServerSideRootMotionEnable(false);
    SetCurState(State::Normal);
    if (auto* head = Object().Get<BoneLookAtTarget>())
        head->AutoChangeTarget = false;
    // Both are needed below: the terrain for converting the position, the player as the point to
    // measure from.
    co_await engine::Until([] { return TerrainA6::IsPlayerInitialized() && PlayerBehavior::LocalPlayer; });
    const Vec3 player = PlayerBehavior::LocalPlayer->CurrentPosition();
    const Vec3 inland = TerrainA6::WorldPositionToClientPosition({512, 512, 0});
    _initialPos = Maths::Make2D(Maths::KeepDistancePos(player, inland, _appearDiatanceFromPlayer));
    body.SetCurrentPosition(_initialPos);
}

Routine NpcAIK::OnBeforeDoingState() {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    _victim = player ? &player->Object() : nullptr;
    if (!player)
        co_await engine::Seconds(1);
    else if (auto* head = Object().Get<BoneLookAtTarget>())
        head->SetLookTarget(_victim, true);
}

Routine NpcAIK::NormalDoing() {
    constexpr float Pause = 0.3f;
    // With the default of 450, a player 460 away starts a chase and one 440 away does not.
    if (_victim && glm::distance(Place().Position(), _victim->Place().Position()) > _engageDistance)
        SetCurState(State::Chase);
    co_await engine::Seconds(Pause);
}

bool NpcAIK::StepTowards(const Vec3& goal, float seconds) {
    AnimalBehavior& body = TargetAnimal();
    const Vec3 way = Maths::Make2D(goal - body.CurrentPosition());
    // Height is left out of this distance, so a goal straight above or below counts as reached.
    if (glm::length(way) <= _engageDistance)
        return false;
    body.TurnToYaw(Maths::CalcYaw(way), false);
    // At speed 500, a frame of 0.02 seconds moves him 10 units.
    body.SetCurrentPosition(body.CurrentPosition() + Maths::Normalized(way) * _moveSpeed * seconds);
    return true;
}

Routine NpcAIK::ChaseDoing() {
    CrossFade(_moveMotion);
    // The first pass has no elapsed time and so only turns him. The loop also ends when the player
    // is gone or the state is interrupted.
    for (float last = Time::Now; _victim && !IsInterrupted(); co_await engine::NextFrame())
        if (!StepTowards(_victim->Place().Position(), Time::Now - std::exchange(last, Time::Now))) {
            SetCurState(State::Normal);
            co_return;
        }
}

Routine NpcAIK::RunDoing() {
    CrossFade(_moveMotion);
    for (float last = Time::Now; _victim && !IsInterrupted(); co_await engine::NextFrame())
        if (!StepTowards(_initialPos, Time::Now - std::exchange(last, Time::Now))) {
            engine::Destroy(Object());
            co_return;
        }
}
