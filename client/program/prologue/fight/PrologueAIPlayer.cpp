/*
 * Fights on the player's behalf in the prologue: it keeps him at a distance from the enemy, swings
 * when it can and reports the actions through the connection hook. BattleEntered names the enemy,
 * and the hook must be set before the first swing or reservation. The frame update works as a
 * scheduler: whatever takes time moves _nextScheduleTime ahead, and no new step starts before it.
 * Requests leave a motion, a dodge window or a destination for it to honour. Enough dodges allow
 * him to attack, and enough strong hits start the cutscene. A second component runs a timed scene
 * with a door.
 */
#include "prologue/fight/PrologueAIPlayer.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "combat/DamageIndicator.h"
#include "core/AdvertisingKit.h"
#include "core/KUtility.h"
#include "core/Maths.h"
#include "creatures/AnimalBehavior.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "messages/entities/Damage.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "progression/todos/ToDoBase.h"
#include "prologue/PrologueManager.h"
#include "prologue/fight/PrologueAIRaptor.h"
#include "prologue/fight/PrologueConnectionHook.h"
#include "prologue/guide/PrologueGuideSystem.h"
#include "prologue/guide/PrologueToDoListSystem.h"
#include "prologue/train/PrologueTunnelController.h"
#include "prologue/train/SceneTriggers.h"
#include "prologue/train/TrainTrexController.h"
#include "render/CameraShaker.h"

namespace Random = engine::Random;
using engine::Time;
using engine::Vec3;
using Shared::Battle::DamageEffects;
using Shared::Battle::DamageResult;
using Utils::Maths::Make2D;

REFLECT_MEMBER_ENUM(PrologueAIPlayer, EfxType, Invalid, Attack, Defense, Util)
REFLECT_COMPONENT(PrologueAIPlayer, engine::Component,
                  FIELDS(_scaredPlayerMoveSpeed, _battleMoveSpeed, _attackCoolTime, _hitRatio, _strongAttackHitRatio,
                         _defaultAttackClipName, _dodgeClipName),
                  CALLS())
REFLECT_COMPONENT(AgentAttackedByRaptor, engine::Component, FIELDS(_targetDoorName), CALLS())

namespace {
// Seconds by which guide steps, walks and the dodge message are held back.
constexpr float ServerResponseDelay = 1;
constexpr float AttackableRangeMin = 100, AttackableRangeMax = 200;
// Added to both ends of the range, so until then he keeps 400 to 500 away instead of 100 to 200.
constexpr float AvoidDistanceAtBegin = 300;  // more, until he can dodge

PlayerBehavior& Me() {
    // There must be a local player; the frame update checks this before it gets here.
    return *PlayerBehavior::LocalPlayer;
}
}

// A set that is not listed here cannot be reserved.
const engine::OrderedMap<std::string, PrologueAIPlayer::ActionInfo>& PrologueAIPlayer::ActionSets() {
    static const engine::OrderedMap<std::string, ActionInfo> Sets{
        {"onehand_default_set", {true, "Prologue_Twohand_Attack_A", EfxType::Attack}},
        {"onehand_smash_set", {false, "Prologue_Twohand_AttackStrong", EfxType::Attack}},
        {DodgeActionSetName, {false, "Dodge", EfxType::Defense}}};
    return Sets;
}

void PrologueAIPlayer::SetNextGuideLater(const char* step) {
    // Only the pointer is kept until the delay is over, so step must be a string that lives on,
    // such as a literal.
    PrologueManager::Instance()->DelayedCall([step] { PrologueGuideSystem::Instance().SetNextGuide(step); },
                                             ServerResponseDelay);
}

float PrologueAIPlayer::GetClipLength(const std::string& motion) {
    engine::ClipPlayer* anim = Me().Anim();
    // Clips exist per sex: "Dodge" is looked up as "M_Dodge" or "F_Dodge". Without a clip the
    // length is 0, and the scheduler then does not wait for it.
    const auto* state = anim ? anim->Find(engine::Concat(Me().IsMale ? "M_" : "F_", motion)) : nullptr;
    return state ? state->Length() : 0;
}

void PrologueAIPlayer::SetConnectionHook(PrologueConnectionHook& hook) {
    _connectionHook = &hook;
}

void PrologueAIPlayer::BattleEntered(AnimalBehavior& enemy) {
    _enemy = &enemy;
    _battleMode = enemy.Object().IsActive();
    // This may be called for one enemy after another. Remembering the player keeps the handler
    // from being added twice, which would handle each blow twice.
    if (_self != &Me()) {
        _self = &Me();
        Me().DamageTaken.Add(*this, &PrologueAIPlayer::OnTakenDamage);
    }
}

void PrologueAIPlayer::GetScared() {
    Me().ChangeWeaponType(PlayerBehavior::WeaponFramework::SCARED);
    PlayerController::Instance()->SetMoveSpeed(_scaredPlayerMoveSpeed);
}

void PrologueAIPlayer::OnFrame() {
    constexpr float Interval = 0.3f, NearEnough = 150, LongestWalk = 5;
    if (!_enemy)
        _battleMode = false;
    // Decisions are made at most every 0.3 seconds, so the times below are kept only about that
    // exactly.
    if (!_battleMode || !PlayerBehavior::LocalPlayer || Time::Now - _lastUpdateTime < Interval)
        return;
    _lastUpdateTime = Time::Now;
    // Stands before the schedule check, so that a dodge which has run out is ended even in the
    // middle of a motion.
    if (Time::Now >= _dodgeReserveTimeEnd)
        EndDodge();
    if (Time::Now < _nextScheduleTime)
        return;
    const Vec3 place = Me().CurrentPosition();
    // The zero vector means that no move was asked for. Otherwise he neither chases nor swings
    // until he is within 150 of the goal or 5 seconds have passed since the request.
    if (_moveToPos != Vec3(0)) {
        if (glm::distance(place, _moveToPos) < NearEnough || Time::Now - _lastMoveReserveTime > LongestWalk)
            _moveToPos = Vec3(0);
        return;
    }
    const float distance = glm::distance(place, _enemy->CurrentPosition());
    // He takes up a new position while the attack cools down, while he has yet to learn to dodge,
    // or when the enemy is too far off.
    if (Time::Now <= _attackCoolTimeEnd || !_isAttackable || !IsInRange(distance))
        return Chase();
    if (_nextActionMotion.empty())
        return Swing(_defaultAttackClipName);
    constexpr float CoolDown = 4.5f;
    _connectionHook->SendActiveActionUsed(_nextActionSetId, _nextActionMotion, CoolDown);
    // The exchange empties the reservation, so the action is swung once and the default attack
    // follows again.
    Swing(std::exchange(_nextActionMotion, {}));
}

// The last blow falls where the story goes on.
bool PrologueAIPlayer::IsInRange(float distance) const {
    constexpr float Threshold = 300;
    const float most = AttackableRangeMax + (_isAttackable ? 0 : AvoidDistanceAtBegin);
    const bool isThere =
        IsLastAttack() && TrainTrexController::HasInstance() &&
        glm::distance(Me().CurrentPosition(), TrainTrexController::Instance()->PlayerTeleportPosition()) < Threshold;
    // Once he can attack, the reach is 200. For the last blow it is 400 within 300 of the teleport
    // position, since that place and not the enemy decides where he stands.
    return distance < (isThere ? most * 2 : most);
}

void PrologueAIPlayer::Chase() {
    constexpr float AvoidCollisionDistance = 500, Aside = 100;
    const float avoided = _isAttackable ? 0 : AvoidDistanceAtBegin;
    const Vec3 enemy = _enemy->CurrentPosition(), place = Me().CurrentPosition();
    // Points from the enemy to him, so he moves in or out on his own side and does not run past
    // it.
    const Vec3 way = Make2D(place - enemy);
    float distance = Random::Range(AttackableRangeMin + avoided, AttackableRangeMax + avoided);
    // If he is already too close he backs off to 500, farther than the usual range.
    if (glm::length(way) < AttackableRangeMin + avoided)
        distance = AvoidCollisionDistance;
    Vec3 point = enemy + Utils::Maths::Normalized(way) * distance;
    if (IsLastAttack() && TrainTrexController::HasInstance())
        point = TrainTrexController::Instance()->PlayerTeleportPosition();
    // Sideways scatter keeps him from returning to the same spot. It comes before the clamp, which
    // would otherwise not catch a point pushed outside.
    point.z += Random::Range(-Aside, Aside);
    point.y = 0;
    if (const auto* raptor = _enemy->Object().Get<PrologueAIRaptor>())
        point = raptor->ClampPos(point);  // nobody leaves the train
    PlayerController& controller = *PlayerController::Instance();
    controller.SetMoveSpeed(_battleMoveSpeed);
    PlayerController::MotionUpdater()->SetRunState(LocalMotionUpdater::RunStateEnum::Aim);
    controller.MoveToPosition(
        point,
        [] {
            // The player or his target may be gone by the time he arrives.
            if (PlayerBehavior::LocalPlayer && Me().Target())
                PlayerController::Instance()->RotateToObject(Me().Target(), false);
        },
        0);
    // Decides again half a second before the walk should end, but not sooner than half a second
    // from now. At a speed of 300, a walk of 600 waits 1.5 seconds and one of 200 waits 0.5.
    _nextScheduleTime = Time::Now + std::max(0.5f, glm::distance(place, point) / _battleMoveSpeed - 0.5f);
}

void PrologueAIPlayer::Swing(const std::string& motion) {
    const float length = GetClipLength(motion);
    PlayerController& controller = *PlayerController::Instance();
    controller.StopMove();
    // Turns to where the enemy will be at the end of the clip if it keeps its velocity.
    controller.RotateToPosition(_enemy->CurrentPosition() + _enemy->CurrentVelocity * length, true);
    PlayerController::MotionUpdater()->Motion(motion, {.ForceTransition = true});
    _nextScheduleTime = Time::Now + length;
    // Counted from the start of the swing, so the clip's own length is part of the cool time.
    _attackCoolTimeEnd = Time::Now + _attackCoolTime;
    _connectionHook->SendActionBegun(_nextActionSetId, Time::Now + length, _attackCoolTimeEnd);
}

// What the player asks for.

void PrologueAIPlayer::BattleReserveAction(const std::string& actionSetId) {
    const ActionInfo* info = ActionSets().Find(actionSetId);
    if (!info)
        return;
    if (actionSetId == DodgeActionSetName) {
        ReserveDodge();
    } else {
        // A later reservation replaces one that has not been swung yet.
        _nextActionSetId = actionSetId;
        _nextActionMotion = info->ActionId;
    }
    // Lies before any current time, so the reserved action need not wait for the cool time. Range
    // and the dodge lesson still apply.
    _attackCoolTimeEnd = -1;
    _connectionHook->RequestNotifyActionReserved(actionSetId, info->ActionId, info->Type);
}

void PrologueAIPlayer::ReserveDodge() {
    constexpr float Preparation = 0.5f, Window = 4;
    // A first request opens the window from 0.5 to 4.5 seconds from now. One made while a window
    // is still running skips the preparation and lasts 4 seconds from now.
    _dodgeReserveTimeBegin = Time::Now + (Time::Now <= _dodgeReserveTimeEnd ? 0 : Preparation);
    _dodgeReserveTimeEnd = _dodgeReserveTimeBegin + Window;
    _isDodgeReserved = true;
    PrologueManager::Instance()->DelayedCall(
        [hook = _connectionHook] {
            // The message carries times of the server's clock, read after the delay, and not the
            // local Time::Now.
            const double now = Connections::Frontend().GetPredictedServerTime();
            if (hook)
                hook->SendReactiveActionStandBy(DodgeActionSetName, "Dodge", now, now + 2, now + 3);
        },
        ServerResponseDelay);
}

// The button is free again with the next action. Who has yet to learn how to dodge does nothing else, so it is said
// here.
void PrologueAIPlayer::EndDodge() {
    // Called both when the window runs out and after a successful dodge; the exchange lets only
    // the first call for a reservation send the message.
    if (std::exchange(_isDodgeReserved, false))
        _connectionHook->SendActionBegun(DodgeActionSetName, Time::Now, Time::Now);
}

bool PrologueAIPlayer::IsDodgeable() const {
    // The end is excluded, which agrees with the frame update ending the dodge at that very time.
    return _dodgeReserveTimeBegin <= Time::Now && Time::Now < _dodgeReserveTimeEnd;
}

void PrologueAIPlayer::BattleReserveMove(const Vec3& position) {
    // Set at once although the walk starts a second later, so the scheduler does not send him
    // elsewhere meanwhile. That second counts towards the 5 allowed.
    _moveToPos = position;
    _lastMoveReserveTime = Time::Now;
    PrologueManager::Instance()->DelayedCall(
        [position] { PlayerController::Instance()->MoveToPosition(position, {}, 10); }, ServerResponseDelay);
}

// Blows.

void PrologueAIPlayer::MakeDamageToDino(CharacterBehavior& character, Shared::Battle::BodyPart part,
                                        std::string_view animKeyName) {
    constexpr int LeastDamage = 1, MostDamage = 20, StrongDamage = 100, LeastShake = 30;
    // The motion's name decides: "Prologue_Twohand_AttackStrong" is strong,
    // "Prologue_Twohand_Attack_A" is not. Renaming a clip can therefore change its damage.
    const bool isStrong = animKeyName.find("Strong") != animKeyName.npos;
    const bool isFirst = (isStrong ? _strongAttackCount : _normalAttackCount) == 0;
    // A blow cannot miss while its counter is 0. The strong counter grows only with hits, so the
    // first strong blow always lands and the guide step below fits.
    const bool isHit = isFirst || Random::Value() < (isStrong ? _strongAttackHitRatio : _hitRatio);
    if (isStrong && isFirst)
        SetNextGuideLater("FirstActiveActionHit");
    bool kills = false;
    Messages::Damage damage{.Result = isHit ? DamageResult::Hit : DamageResult::Missed,
                            .Part = part,
                            .Direction = Shared::Battle::DamageDirection::Front,
                            .AttackType = Shared::Battle::AttackType::Axe};
    if (isHit && isStrong) {
        damage.Value = StrongDamage;
        damage.Effects = static_cast<DamageEffects>(static_cast<int>(DamageEffects::Critical) |
                                                    static_cast<int>(DamageEffects::Blow));
        auto& todos = PrologueToDoListSystem::Instance();
        todos.SetProgress("active_action", ++_strongAttackCount);
        // Compared for equality, so later hits do not start the ending again.
        kills = _strongAttackCount == StrongAttackCountGoal;
        if (kills) {
            todos.SetCompleted("active_action", true);
            AdvertisingKit::TrackEvent("Prologue", "LearnActiveActionFisished");
            _connectionHook->SendActiveActionCanceled();
            PrologueManager::Instance()->PlayTrexCutScene();
        }
    } else {
        ++_normalAttackCount;
        if (isHit) {
            damage.Value = Random::Range(LeastDamage, MostDamage);
            damage.Effects = DamageEffects::KnockBack;
        }
    }
    // Only the raptor is told whether the blow kills; the general handler gets just the damage.
    if (auto* raptor = character.Object().Get<PrologueAIRaptor>())
        raptor->OnTakeDamage(damage, kills);
    character.OnTakeDamage(damage, &Me().Object());
    if (damage.Value > 0 && CameraShaker::HasInstance())
        CameraShaker::Instance()->DamageShake(std::max(damage.Value, LeastShake));
    DamageIndicator::Add(&character.Object(), damage, &Me().Object(), true);
}

void PrologueAIPlayer::ReceiveDamage(const Messages::Damage& damage) {
    // Dodges of the kind AutoDodged do not count towards the lesson.
    if (damage.Result != DamageResult::Dodged)
        return;
    EndDodge();
    ++_dodgeCount;
    if (_dodgeGuideCompleted)
        return;
    auto& todos = PrologueToDoListSystem::Instance();
    todos.SetProgress("dodge", _dodgeCount);
    const auto todo = todos.FindToDo("dodge");
    // Without the to-do there is no goal to reach, and he stays unable to attack.
    if (!todo || _dodgeCount < todo->TargetProgress)
        return;
    // From here on the extra distance of 300 falls away and the scheduler may swing.
    _dodgeGuideCompleted = _isAttackable = true;
    SetNextGuideLater("DodgeComplete");
}

void PrologueAIPlayer::OnTakenDamage(CharacterBehavior* attacker, const Messages::Damage& damage) {
    constexpr float Reaction = 0.5f;
    const bool isDodged = damage.Result == DamageResult::Dodged || damage.Result == DamageResult::AutoDodged;
    const bool isHit = damage.Result == DamageResult::Hit && damage.Value > 0;
    const bool isBlown = isHit && Has(damage.Effects, DamageEffects::Blow);
    // Half a second to recover from a plain hit, none after a miss.
    float length = isHit ? Reaction : 0;
    if (isDodged || isBlown) {
        // He rolls away from it, or falls onto his back.
        if (attacker)
            PlayerController::Instance()->RotateDodgePrologue(&attacker->Object(), true, isBlown);
        PlayerController::MotionUpdater()->Motion(isDodged ? _dodgeClipName : "Blow_Begin", {.ForceTransition = true});
        // A fall consists of three clips played in turn, so he is held for the sum of their
        // lengths.
        length = isDodged
                     ? GetClipLength(_dodgeClipName)
                     : GetClipLength("Barehand_Damage_Blow_Begin") + GetClipLength("Barehand_Damage_Blow_Looping") +
                           GetClipLength("Barehand_Damage_Blow_End");
    }
    // Replaces any wait already set, so even a blow that missed lets him decide anew.
    _nextScheduleTime = Time::Now + length;
}

void AgentAttackedByRaptor::OnFirstFrame() {
    StartRoutine(Play());
}

engine::Routine AgentAttackedByRaptor::Play() {
    // Each wait follows the one before: the door opens after 2.5 seconds, closes after 11.5, and
    // the axe is asked for after 13.5.
    constexpr float BeforeDoor = 2.5f, DoorOpen = 9, BeforeAxe = 2;
    PrologueManager& manager = *PrologueManager::Instance();
    const engine::SceneObject* trigger = manager.FindInScene(_targetDoorName);
    // Held as a Ref and tested again after each wait, because the door may be missing or vanish
    // meanwhile.
    engine::Ref<TriggerDoorController> door(trigger ? trigger->Get<TriggerDoorController>() : nullptr);
    if (PrologueTunnelController::HasInstance())
        PrologueTunnelController::Instance()->TransitionBgm();
    co_await engine::Seconds(BeforeDoor);
    if (door)
        door->DoorOpen();
    if (!manager.HasAxe())
        PrologueManager::PlayerBattleAi()->GetScared();
    co_await engine::Seconds(DoorOpen);
    if (door)
        door->DoorClose();
    co_await engine::Seconds(BeforeAxe);
    if (!manager.HasAxe())  // he may have found it himself
        PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::GetAxe);
}
