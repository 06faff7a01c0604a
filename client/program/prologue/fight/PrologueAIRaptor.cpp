/*
 * Runs the raptor as a state machine: a state starts a clip, and its routine waits or walks and
 * then picks the next state. It idles until SetAiActivated, then Normal, Chase, Roaming and Leap
 * follow one another as distance, chance and cooldown decide. OnTakeDamage breaks in from outside,
 * so the routines ask IsInterrupted before they go on and leave the new state alone. Leap and
 * Groggy also drive the player's buttons and guide. Death slides the body to its last place, then
 * starts the cut scene and destroys the object.
 */
#include "prologue/fight/PrologueAIRaptor.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "core/Gauge.h"
#include "creatures/AnimalBehavior.h"
#include "creatures/AnimalManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/Tweens.h"
#include "messages/entities/Damage.h"
#include "player/PlayerBehavior.h"
#include "prologue/PlayerExtensionsPrologue.h"
#include "prologue/PrologueManager.h"
#include "prologue/fight/PrologueAIPlayer.h"
#include "prologue/guide/PrologueGuideSystem.h"
#include "prologue/train/TrainTrexController.h"
#include "render/bones/BoneLookAtTarget.h"
#include "render/particles/ParticleManager.h"
#include "ui/UIManager.h"

namespace Random = engine::Random;
using engine::Time;
using engine::ui::TweenMethod;
using engine::ui::TweenPosition;
using engine::ui::TweenScale;
using Shared::Battle::DamageEffects;
using Shared::Battle::DamageResult;
using Utils::Maths::Make2D;
using Utils::Maths::Normalized;

// _minArea and _maxArea need real values: left at zero, ClampPos puts a position at x 0, z 0. Each
// minimum must not exceed its maximum, as std::clamp requires.
REFLECT_COMPONENT(PrologueAIRaptor, engine::Component,
                  FIELDS(_attackCoolTime, _engageDistance, _offenseRatio, _hitRatio, _criticalRatio,
                         _roamingRadiusFromPlayer, _maxLeapDist, _groggyTime, _playTrexCutSceneDelay, _deadYaw,
                         _minArea, _maxArea, _deadDestPos),
                  CALLS())

namespace {
constexpr const char* StrongAttackButton = "ActionButtonGroup/Actions/ActiveAction_1";
constexpr const char* DodgeButton = "ActionButtonGroup/Actions/ActiveAction_2";
constexpr float FadeTime = 0.1f;

struct Gait {
    // Stored as a bare pointer, so it has to be a literal or something else that outlives the
    // table.
    const char* Motion;
    // In units per second, since Step multiplies it by the frame time.
    float Speed;
};
// The order matters: ChaseDoing takes its speed from entry 1 but names the walking clip itself.
// RoamingDoing draws from the whole table.
constexpr Gait Gaits[] = {{"Raptor_Run", 360}, {"Raptor_Walk", 120}, {"Raptor_Limp", 120}};
}

AnimalBehavior& PrologueAIRaptor::TargetAnimal() {
    return *Object().Get<AnimalBehavior>();
}

// Looked up anew at each call, because the player can be gone after a wait.
engine::SceneObject* PrologueAIRaptor::Victim() const {
    return PlayerBehavior::LocalPlayer ? &PlayerBehavior::LocalPlayer->Object() : nullptr;
}

// Needs a player: it dereferences Victim() unchecked, so callers test that first.
PrologueAIRaptor::Vec3 PrologueAIRaptor::ToVictim() const {
    return Make2D(Victim()->Place().Position() - Place().Position());
}

void PrologueAIRaptor::DefineStates() {
    // Builds an entry action and doesn't play at once. The lambda keeps the motion pointer, which
    // is good for the literals passed below.
    const auto play = [this](const char* motion, bool isLoop) {
        return [this, motion, isLoop] { TargetAnimal().CrossFade(motion, FadeTime, isLoop, 0, 1); };
    };
    // For states that don't end by themselves: SetAiActivated leads out of the first one, and Dead
    // has no way on.
    const auto nothing = []() -> engine::Routine { co_return; };
    AddState(State::WaitForBattleBegin, {.Entered = play("Raptor_Stand", true), .Doing = nothing});
    // Threatens for one clip length before it can attack, although the clip itself loops.
    AddState(State::WaitForPreparePlayer,
             {.Entered = play("Raptor_Threat", true), .Doing = [this] { return WaitForClip(State::Normal); }});
    AddState(State::Normal, {.Entered = play("Raptor_Stand", true), .Doing = [this] { return Decide(); }});
    AddState(State::Chase, {.Doing = [this] { return ChaseDoing(); }});
    AddState(State::Roaming, {.Doing = [this] { return RoamingDoing(); }});
    // The cooldown runs from the start of the leap, so the threat and the jump count towards it:
    // with 4 seconds, a leap begun at 10 allows another after 14.
    AddState(State::Leap, {.Entered = [this] { _attackCoolTimeEnd = Time::Now + _attackCoolTime; },
                           .Doing = [this] { return LeapDoing(); }});
    AddState(State::Flinch,
             {.Entered = play("Raptor_Flinch", false), .Doing = [this] { return WaitForClip(State::Roaming); }});
    // OnBlow starts the clip whose length WaitForClip then measures.
    AddState(State::Blow, {.Entered = [this] { OnBlow(); }, .Doing = [this] { return WaitForClip(State::Normal); }});
    AddState(State::Groggy, {.Entered =
                                 [this] {
                                     PinRootBone(false);
                                     TargetAnimal().Play("Raptor_Groggy", true, 0, 1);
                                 },
                             .Doing = [this] { return GroggyDoing(); },
                             .Exited = [this] { PinRootBone(true); }});
    AddState(State::Dead, {.Entered = [this] { OnDead(); }, .Doing = nothing});
}

engine::Routine PrologueAIRaptor::OnStart() {
    constexpr float MostLife = 100;
    AnimalBehavior& body = TargetAnimal();
    // PrologueConnectionHook looks the raptor up by this same id when the battle begins; without
    // it no enemy is found.
    body.EntityId = FakeEntityId;
    body.SetSurvivalGauge(std::make_shared<Gauge>(MostLife, 0.f, Gauge::Nodes{{0, MostLife}}), {});
    AnimalManager::Instance()->ForceAddAnimal(FakeEntityId, body);
    SetCurState(State::WaitForBattleBegin);
    PinRootBone(true);
    co_return;
}

engine::Routine PrologueAIRaptor::OnBeforeDoingState() {
    // Without a player it idles a second at a time; with one, the head is aimed at him afresh.
    if (!Victim())
        co_await engine::Seconds(1);
    else if (auto* head = Object().Get<BoneLookAtTarget>())
        head->SetLookTarget(Victim(), false);
}

float PrologueAIRaptor::CurrentClipLength() {
    const engine::ClipState* state = TargetAnimal().GetCurAnimState();
    // With no clip playing the length is 0, so WaitForClip moves on without a real wait.
    return state ? state->Length() : 0;
}

// The length is read once, at the start, so the clip has to be playing already. If something else
// changed the state during the wait, next is dropped, or it would undo a stun or a death.
engine::Routine PrologueAIRaptor::WaitForClip(State next) {
    co_await engine::Seconds(CurrentClipLength());
    if (!IsInterrupted())
        SetCurState(next);
}

void PrologueAIRaptor::DecideToAttack() {
    const bool isReady = Time::Now > _attackCoolTimeEnd;
    // Both conditions must hold. With the default ratio of 0.8, a rested raptor leaps about four
    // times in five; one still cooling down roams whatever the draw.
    SetCurState(Random::Value() < _offenseRatio && isReady ? State::Leap : State::Roaming);
}

engine::Routine PrologueAIRaptor::Decide() {
    constexpr float Pause = 0.3f;
    if (Victim()) {
        // A distance of exactly _engageDistance counts as near here and in ChaseDoing, so the two
        // don't hand the raptor back and forth.
        if (glm::length(ToVictim()) > _engageDistance)
            SetCurState(State::Chase);
        else
            DecideToAttack();
    }
    co_await engine::Seconds(Pause);
}

void PrologueAIRaptor::Turn(const Vec3& way) {
    // The way is treated as a point seen from the origin, so its direction alone gives the yaw.
    TargetAnimal().TurnToYaw(Utils::Maths::CalcYawWithTarget(way, Vec3(0)), false);
}

void PrologueAIRaptor::Step(const Vec3& way, float speed) {
    Turn(way);
    // Normalizing makes the step independent of the distance left: at speed 120 and a frame of
    // 0.02 seconds it moves 2.4 units. Clamping comes last, so no step leaves the area.
    Vec3 place = ClampPos(TargetAnimal().CurrentPosition() + Normalized(way) * (speed * Time::Delta));
    // Keeps it on the floor whatever height the position had.
    place.y = 0;
    TargetAnimal().SetCurrentPosition(place);
}

PrologueAIRaptor::Vec3 PrologueAIRaptor::ClampPos(const Vec3& position) const {
    // Height passes through unchanged; the area bounds x and z.
    return {std::clamp(position.x, _minArea.x, _maxArea.x), position.y, std::clamp(position.z, _minArea.z, _maxArea.z)};
}

engine::Routine PrologueAIRaptor::ChaseDoing() {
    TargetAnimal().CrossFade("Raptor_Walk", FadeTime, true, 0, 1);
    // Tested anew each frame, since the player may vanish or a blow may change the state between
    // frames.
    while (Victim() && !IsInterrupted()) {
        if (glm::length(ToVictim()) <= _engageDistance) {
            DecideToAttack();
            co_return;
        }
        // The way is measured again each frame, so it follows a moving player.
        Step(ToVictim(), Gaits[1].Speed);
        co_await engine::NextFrame();
    }
}

engine::Routine PrologueAIRaptor::RoamingDoing() {
    // Wide enough not to be stepped over: running at 360 with a frame of 0.1 seconds covers 36
    // units.
    constexpr float Near = 50;
    if (!Victim())
        co_return;
    const auto aside = [this] { return Random::Range(-_roamingRadiusFromPlayer, _roamingRadiusFromPlayer); };
    // A point in a square around the player, by default up to 500 to each side. It is clamped like
    // the steps are, otherwise the goal could lie where Step can't reach and the walk wouldn't
    // end. It stays fixed even if the player moves.
    const Vec3 goal = ClampPos(Victim()->Place().Position() + Vec3(aside(), 0, aside()));
    const Gait& gait = Gaits[Random::Range(0, static_cast<int>(std::size(Gaits)))];
    TargetAnimal().CrossFade(gait.Motion, FadeTime, true, 0, 1);
    while (Victim() && !IsInterrupted()) {
        const Vec3 way = Make2D(goal - Place().Position());
        if (glm::length(way) <= Near) {
            SetCurState(State::Normal);
            co_return;
        }
        Step(way, gait.Speed);
        co_await engine::NextFrame();
    }
}

void PrologueAIRaptor::Slide(const Vec3& to, float duration) {
    TweenPosition::Begin(Object(), duration, to).Method = TweenMethod::EaseInOut;
}

// It threatens first: that is the moment to dodge.
engine::Routine PrologueAIRaptor::LeapDoing() {
    constexpr float BeforeLesson = 0.3f, HitAfter = 0.6f;
    if (!Victim())
        co_return;
    const Vec3 way = ToVictim();
    // Aimed at where the player stands now, before the threat, and at most _maxLeapDist away: if
    // he is 700 off, the leap covers 500 by default. Whoever moves during the threat is no longer
    // at the landing point.
    const Vec3 goal = Utils::Maths::ClampEndWithDistance(Place().Position(), Place().Position() + way, _maxLeapDist);
    Turn(way);
    PinRootBone(false);
    TargetAnimal().Play("Raptor_Threat", false, 0, 1);
    ParticleManager::Emit("Particle/FX_SkillActivated_Common_01.prefab", {.Position = Place().Position()});
    Pulse(DodgeButton, true);
    co_await engine::Seconds(BeforeLesson);
    // The exchange yields the old value, so the dodge lesson starts in the first leap and not
    // again in later ones. It comes shortly after the threat begins, while there is still time to
    // dodge.
    if (!std::exchange(_threatedFlagForGuide, true))
        PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::LearnDodge);
    // Waits for the rest of the threat: a clip of 1.5 seconds leaves 1.2.
    co_await engine::Seconds(CurrentClipLength() - BeforeLesson);
    // Before the check for interruption, so the button stops pulsing even when a blow ends the
    // leap.
    Pulse(DodgeButton, false);
    if (IsInterrupted())
        co_return;
    PinRootBone(true);
    // Play gives the clip's length, which times both the slide and the loop, so the raptor lands
    // as the clip ends.
    const float length = TargetAnimal().Play("Raptor_Attack_Jump", false, 0, 1);
    Slide(goal, length);
    const float hitAt = Time::Now + HitAfter, end = Time::Now + length;
    for (bool hasHit = false; Time::Now < end; co_await engine::NextFrame()) {
        if (IsInterrupted()) {
            Object().Get<TweenPosition>()->SetEnabled(false);
            co_return;
        }
        // The strike falls in the first frame at or after hitAt; hasHit keeps later frames from
        // striking again.
        if (!hasHit && Time::Now >= hitAt) {
            hasHit = true;
            MakeDamageToPlayer();
        }
    }
    SetCurState(State::Normal);
}

void PrologueAIRaptor::MakeDamageToPlayer() {
    constexpr float Reach = 300;
    constexpr int LeastDamage = 1, MostDamage = 20, CriticalDamage = 100;
    if (!Victim())
        return;
    // Starts as a miss, and a miss or a dodge is reported to the player too.
    Messages::Damage damage{.Result = DamageResult::Missed,
                            .Part = Shared::Battle::BodyPart::Body,
                            .Direction = Shared::Battle::DamageDirection::Front,
                            .AttackType = Shared::Battle::AttackType::SmallTear,
                            .Effects = DamageEffects::Blow};
    const PrologueAIPlayer* fighter = PrologueManager::PlayerBattleAi();
    // A dodge is asked for first and beats both reach and luck. Without a fighter there is no
    // dodging.
    if (fighter && fighter->IsDodgeable()) {
        damage.Result = DamageResult::Dodged;
    } else if (glm::length(ToVictim()) < Reach && Random::Value() < _hitRatio) {
        damage.Result = DamageResult::Hit;
        damage.Value = Random::Value() < _criticalRatio ? CriticalDamage : Random::Range(LeastDamage, MostDamage);
    }
    PlayerExtensionsPrologue::ReceiveDamage(*PlayerBehavior::LocalPlayer, Object(), damage);
}

void PrologueAIRaptor::OnTakeDamage(const Messages::Damage& damage, bool isDead) {
    constexpr int BlowTires = 70, HitTires = 60, MaxGroggy = 100;
    // Misses and dodged blows carry no damage and don't disturb it; after death nothing does.
    if (damage.Value < 1 || _isDeadPhase)
        return;
    if (isDead) {
        SetCurState(State::Dead);
        _isDeadPhase = true;
        if (PlayerBehavior* player = PlayerBehavior::LocalPlayer) {
            player->OnKilledAnimal(TargetAnimal());
            player->SetTarget(nullptr);
        }
    } else if (Has(damage.Effects, DamageEffects::Blow)) {
        SetCurState(State::Blow);
        _curGroggy -= BlowTires;
    } else if (_curGroggy < 0) {
        SetCurState(State::Groggy);
        _curGroggy = MaxGroggy;
    } else if (Has(damage.Effects, DamageEffects::KnockBack)) {
        SetCurState(State::Flinch);
        _curGroggy -= HitTires;
    }
}

// Away from the player, along the train.
void PrologueAIRaptor::OnBlow() {
    constexpr float Distance = 500, Duration = 0.3f;
    TargetAnimal().Play("Raptor_DamageBlow", false, 0, 1);
    const float yaw = PlayerBehavior::LocalPlayer ? PlayerBehavior::LocalPlayer->CurrentYaw() : 0;
    const float x = std::sin(glm::radians(yaw));
    // Just the sign of the sine counts: a yaw of 30 gives 0.5 and so a full push along +x, a yaw
    // of -30 one along -x. At 0 there is no push.
    const Vec3 direction(x > 0 ? 1 : x < 0 ? -1 : 0, 0, 0);
    // Half a turn from the flight, so it is thrown backwards.
    TargetAnimal().TurnToYaw(Utils::Maths::CalcYawWithTarget(direction, Vec3(0)) + 180, true);
    Slide(ClampPos(TargetAnimal().CurrentPosition() + direction * Distance), Duration);
    PinRootBone(true);
}

engine::Routine PrologueAIRaptor::GroggyDoing() {
    constexpr float First = 1.5f;
    Pulse(StrongAttackButton, true);
    ShowStrongAttackHelper(true);
    co_await engine::Seconds(First);
    // The first wait is taken off, so the stun lasts _groggyTime in all: by default 1.5 and then
    // 5.5 seconds.
    for (const float end = Time::Now + _groggyTime - First; Time::Now < end; co_await engine::NextFrame()) {
        if (!Victim())
            co_return;
        if (IsInterrupted()) {
            Pulse(StrongAttackButton, false);
            co_return;
        }
    }
    Pulse(StrongAttackButton, false);
    ShowStrongAttackHelper(false);
    SetCurState(State::Normal);
}

void PrologueAIRaptor::OnDead() {
    PinRootBone(true);
    TargetAnimal().Play("Raptor_DamageBlow", false, 0, 1);
    TargetAnimal().TurnToYaw(_deadYaw, false);
    // Takes as long as the delay below, so the body arrives when the cut scene is due.
    Slide(_deadDestPos, _playTrexCutSceneDelay);
    PrologueGuideSystem::HideGuideMask();
    // Death may come during the stun, while this button still pulses.
    Pulse(StrongAttackButton, false);
    PrologueManager::Instance()->DelayedCall(
        [self = engine::Ref(this)] {
            if (self)
                self->BeginFinalCutScene();
        },
        _playTrexCutSceneDelay);
}

void PrologueAIRaptor::BeginFinalCutScene() {
    if (TrainTrexController::HasInstance())
        TrainTrexController::Instance()->PlayTrexCutScene();
    // Also without a train controller, so the body goes even when no cut scene plays.
    engine::Destroy(Object());
}

void PrologueAIRaptor::PinRootBone(bool isPinned) {
    TargetAnimal().SetServerSideRootMotionEnable(isPinned);
    // Unpinning also sets the mesh back to its object's origin; pinning leaves the mesh where it
    // is.
    if (engine::SceneObject* mesh = isPinned ? nullptr : TargetAnimal().MeshObjectTransform())
        mesh->Place().SetLocalPosition(Vec3(0));
}

void PrologueAIRaptor::ShowStrongAttackHelper(bool isShow) {
    if (isShow)
        PrologueGuideSystem::Instance().SetGuideMask({.Type = "Click", .Id = StrongAttackButton}, true);
    else
        PrologueGuideSystem::HideGuideMask();
}

void PrologueAIRaptor::Pulse(const char* button, bool isOn) {
    constexpr float Size = 1.2f, Duration = 0.2f;
    engine::SceneObject* object = UIManager::Instance()->FindTransform(button);
    if (!object)
        return;
    // One tween is kept on the button and used again, so repeated calls don't pile up.
    auto& tween = object->GetOrAdd<TweenScale>();
    tween.From = Vec3(1);
    tween.To = Vec3(Size);
    tween.Duration = Duration;
    tween.Style = engine::ui::TweenStyle::PingPong;
    if (isOn)
        return tween.PlayForward();
    tween.ResetToBeginning();
    tween.SetEnabled(false);
    // Stopping a tween halfway could leave the button enlarged, so the scale is set back to 1
    // outright.
    object->Place().SetLocalScale(Vec3(1));
}
