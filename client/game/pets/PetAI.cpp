/*
 * Drives a pet through a state machine whose states run as routines. Beside its master it passes
 * through Normal, which chooses between Chase and Idle; in a cage it idles and roams within an
 * area. Riding, returning, battle and death are set from outside those loops, by calls, server
 * movements or the survival gauge. Init must come before SetMaster, since the first state depends
 * on InCage. A separate routine keeps the hunger state current.
 */
#include "pets/PetAI.h"

#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/documents/Document.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "gamedata/Constants.h"
#include "messages/entities/Movement.h"
#include "net/Connections.h"
#include "pets/VehiclePet.h"
#include "player/PathMovable.h"
#include "player/PlayerBehavior.h"
#include "render/bones/BoneLookAtTarget.h"
#include "world/TerrainA6.h"

using engine::Routine;
using engine::SceneObject;
using engine::Time;
using engine::Vec3;

REFLECT_COMPONENT(PetAI, engine::Component, FIELDS(), CALLS())

namespace {
bool IsLocalPlayer(const SceneObject* object) {
    // False as long as there is no local player, and for a null object.
    return object && PlayerBehavior::LocalPlayer && object == &PlayerBehavior::LocalPlayer->Object();
}
}

engine::Signal<PetAI&> PetAI::Placed;
engine::Signal<PetAI&> PetAI::Gone;

AnimalBehavior& PetAI::TargetAnimal() const {
    // Not checked: the pet's object must carry this component, and the VehiclePet below, for as
    // long as the AI runs.
    return *Object().Get<AnimalBehavior>();
}

const VehiclePet& PetAI::Vehicle() const {
    return *Object().Get<VehiclePet>();
}

std::string PetAI::OwnerName() const {
    return Vehicle().OwnerName();
}

// One whose speed the server doesn't tell still gets along.
float PetAI::MoveSpeed() const {
    const float speed = Vehicle().MoveSpeed();
    return speed > 0 ? speed : Vehicle().WalkSpeed();
}

void PetAI::DefineStates() {
    AddState(State::SpawnInCage, {.Doing = [this] { return SpawnInCageDoing(); }});
    AddState(State::RoamingInCage, {.Doing = [this] { return RoamingInCageDoing(); }});
    AddState(State::IdleInCage, {.Doing = [this] { return IdleInCageDoing(); }});
    AddState(State::SpawnNearMaster, {.Doing = [this] { return SpawnNearMasterDoing(); }});
    AddState(State::Normal,
             {.Entered = [this] { CrossFade(Vehicle().StandMotion()); }, .Doing = [this] { return NormalDoing(); }});
    AddState(State::Chase, {.Doing = [this] { return ChaseDoing(); }});
    AddState(State::Idle, {.Doing = [this] { return IdleDoing(); }});
    AddState(State::Riding, {.Doing = [this] { return RidingDoing(); }});
    AddState(State::Return, {.Doing = [this] { return ReturnDoing(); }});
    // The basket belongs to this state: it is requested on entering and removed on leaving.
    AddState(State::EatOut, {.Entered = [this] { PutMealDown(); },
                             .Doing = [this] { return EatOutDoing(); },
                             .Exited = [this] { TakeMealAway(); }});
    AddState(State::Battle, {.Entered = [this] { SetServerMoves(true); },
                             .Doing = [this] { return BattleDoing(); },
                             .Exited = [this] { SetServerMoves(false); }});
    // Dead has no Entered because DeadDoing hands the moves to the server itself. Leaving the
    // state takes them back.
    AddState(State::Dead, {.Doing = [this] { return DeadDoing(); }, .Exited = [this] { SetServerMoves(false); }});
}

void PetAI::OnAwake() {
    // The counter is shared between pets, so one that awakes after another gets a different index.
    _myPosIndex = _globalPosIndex++;
    // The pet moves by itself at first; the server takes over in battle and death.
    TargetAnimal().SetServerSideRootMotionEnable(false);
}

void PetAI::Init(std::uint16_t animalEntityType, bool inCage, const Vec3& minArea, const Vec3& maxArea,
                 GaugePtr hungry) {
    AnimalEntityType = animalEntityType;
    InCage = inCage;
    _minArea = minArea;
    _maxArea = maxArea;
    SetHungryGauge(std::move(hungry));
    AnimalBehavior& body = TargetAnimal();
    body.SurvivalGaugeUpdated.Add(*this, &PetAI::OnSurvivalGaugeUpdated);
    body.SurvivalGaugeInitialized.Add(*this, &PetAI::OnSurvivalGaugeInitialized);
    // A caged pet doesn't listen to server movements, so they can't pull it into battle.
    if (!InCage)
        body.PathMovable().MovementProcessed.Add(*this, &PetAI::MovementProcessed);
}

void PetAI::SetMaster(SceneObject* master, bool isRiding) {
    // The master is set before the state, because the states measure their distance to him and
    // place the pet by him.
    StateBasedAI::SetMaster(master);
    // Riding outranks the cage, and the cage outranks a place beside the master.
    SetCurState(isRiding ? State::Riding : InCage ? State::SpawnInCage : State::SpawnNearMaster);
}

// It does nothing before the player himself has a place.
Routine PetAI::OnStart() {
    auto* head = Object().Get<BoneLookAtTarget>();
    // Otherwise the head could choose a target of its own instead of the master set below.
    if (head)
        head->AutoChangeTarget = false;
    co_await engine::Until(&TerrainA6::IsPlayerInitialized);
    if (head)
        head->SetLookTarget(Master(), true);
    Placed(*this);
}

// Gone is raised even for a pet destroyed while OnStart still waits, so listeners may hear of one
// that was never Placed.
void PetAI::OnDestroy() {
    TakeMealAway();
    Gone(*this);
}

void PetAI::RemovePet() {
    Object().Get<VehiclePet>()->RemoveVehicle();
}

void PetAI::CrossFade(const std::string& motion, bool loop) {
    constexpr float FadeTime = 0.1f;
    TargetAnimal().CrossFade(motion, FadeTime, loop, 0, Vehicle().PlaybackRate);
}

void PetAI::SetServerMoves(bool areServers) {
    AnimalBehavior& body = TargetAnimal();
    body.SetServerSideRootMotionEnable(areServers);
    // Back under its own control, the pet must not keep an offset left over from the server's
    // moves.
    if (!areServers)
        body.ResetRootMotionOffset();
}

// --- How hungry it is

void PetAI::SetHungryGauge(GaugePtr hungry) {
    _hungryGauge = std::move(hungry);
    // Worked out at once, because the routine first waits until the gauge has dropped by a point.
    UpdateHungryState();
    _binder.Start(*this, CoUpdateHungry());
}

void PetAI::UpdateHungryState() {
    if (!_hungryGauge)
        return;
    const auto& constants = Yaml::Constants::Instance();
    const float value = _hungryGauge->Get();
    // With a maximum of 100 and a ratio of 0.3, a value of 30 is NoBattle, 31 is Good and 0 is
    // NoRide. Without constants the limit is 0, and NoBattle doesn't occur.
    const float leastForBattle = _hungryGauge->Max() * (constants ? constants->Pet.Battle.HungryRatioEnterBattle : 0);
    Hungry = value <= 0 ? HungryState::NoRide : value <= leastForBattle ? HungryState::NoBattle : HungryState::Good;
}

Routine PetAI::CoUpdateHungry() {
    while (_hungryGauge) {
        const float value = _hungryGauge->Get();
        // At zero there is no lower point to wait for, so it looks again every second.
        if (value <= 0) {
            co_await engine::Seconds(1);
            continue;
        }
        // Instead of looking each frame, it sleeps until the gauge will be one point lower: at 42,
        // until it reaches 41.
        const double next = _hungryGauge->When(value - 1);
        co_await engine::Seconds(
            static_cast<float>(std::max(next - Connections::Frontend().GetPredictedServerTime(), 0.0)));
        UpdateHungryState();
        // The wait above can be zero when that time has already passed. This frame keeps the loop
        // from spinning without a pause.
        co_await engine::NextFrame();
    }
}

// --- Beside its master

bool PetAI::NeedToChaseMaster() const {
    // With a follow distance of 3 and a threshold of 1, the chase begins beyond 4. The extra
    // distance keeps small steps of the master from setting the pet off.
    return DistanceToMaster() > Vehicle().FollowDistance() + Vehicle().DistanceThreshould();
}

Routine PetAI::NormalDoing() {
    if (!Master())
        co_return;
    // The flag is set when a ride ends and cleared as it is read, so the pet steps aside once per
    // ride.
    if (std::exchange(_isOverMaster, false))
        co_await StepAside();
    SetCurState(NeedToChaseMaster() ? State::Chase : State::Idle);
    co_await engine::Seconds(1);
}

Routine PetAI::IdleDoing() {
    // Called every frame while the idle motion plays. It changes the state itself, and its result
    // ends the motion early.
    const auto chase = [this] {
        const bool isFar = NeedToChaseMaster();
        if (isFar)
            SetCurState(State::Chase);
        return isFar;
    };
    co_await CoPlayMotion(Vehicle().IdleMotion(), 0, Vehicle().PlaybackRate, chase);
    // Without this check, Normal would overwrite a Chase that was just set.
    if (!IsInterrupted())
        SetCurState(State::Normal);
}

// At least once; a negative length plays it without repeating it.
Routine PetAI::CoPlayMotion(std::string motion, float length, float playbackRate, std::function<bool()> isOver) {
    constexpr float FadeTime = 0.1f;
    AnimalBehavior& body = TargetAnimal();
    body.CrossFade(motion, FadeTime, length >= 0, 0, playbackRate);
    // The longer of the two counts. For a clip of 4 seconds, a length of 10 repeats it for 10,
    // while 0 or a negative length gives 4. With no clip state, those two end at once.
    if (const engine::ClipState* state = body.GetCurAnimState())
        length = std::max(length, state->Length());
    const float begin = Time::Now;
    while (Time::Now - begin < length && !IsInterrupted() && !(isOver && isOver()))
        co_await engine::NextFrame();
}

Routine PetAI::SpawnInCageDoing() {
    co_await engine::Until(&TerrainA6::IsPlayerInitialized);
    Locate(CalcRoamingPositionInCage(), true);
    SetCurState(State::IdleInCage);
}

Routine PetAI::IdleInCageDoing() {
    // Random length and speed, from 0.8 to 1.2 times the usual, keep pets in the same cage from
    // moving in step.
    co_await CoPlayMotion(Vehicle().IdleMotion(), static_cast<float>(engine::Random::Range(1, 10)),
                          Vehicle().PlaybackRate * engine::Random::Range(0.8f, 1.2f));
    if (!IsInterrupted())
        SetCurState(State::RoamingInCage);
}

void PetAI::PutMealDown() {
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, "Models/Prop/tool/basket_feed_01.prefab", [this](const std::shared_ptr<engine::Document>& model) {
            // The model arrives later, and the pet may have stopped eating by then. A basket put
            // down now would miss the removal on leaving the state.
            if (!model || CurState() != State::EatOut)
                return;
            // If the pet began a second meal meanwhile, two requests may answer; the earlier
            // basket goes before its pointer is replaced.
            TakeMealAway();
            SceneObject& basket = model->Build();
            const Vec3 ahead = Place().Position() + Place().Forward() * Vehicle().EatDistance();
            // Only the direction ahead is used; the height is always 0, whatever the pet's own.
            basket.Place().SetPosition({ahead.x, 0, ahead.z});
            _mealProp = &basket;
        });
}

void PetAI::TakeMealAway() {
    // Called on leaving the meal, before a new basket and on destruction, so it must accept that
    // there is none.
    if (_mealProp)
        engine::Destroy(*_mealProp);
    _mealProp = nullptr;
}

Routine PetAI::EatOutDoing() {
    constexpr float MealTime = 10;
    co_await CoPlayMotion(Vehicle().EatMotion(), MealTime, Vehicle().PlaybackRate);
    if (!IsInterrupted())
        SetCurState(State::Normal);
}

// --- When others decide

void PetAI::BeginRide() {
    Locate(MasterPos(), false);
    SetCurState(State::Riding);
}

void PetAI::EndRide() {
    // After a ride the pet stands where its master is; the flag makes NormalDoing move it aside
    // first.
    _isOverMaster = true;
    SetCurState(State::Normal);
}

Routine PetAI::RidingDoing() {
    // Riding has no end of its own; it lasts until another state is set, as EndRide does.
    while (!IsInterrupted())
        co_await engine::NextFrame();
}

void PetAI::Return() {
    if (InCage || IsReturning())
        return;
    // A dead pet can't walk away, so it is removed at once.
    if (CurState() == State::Dead)
        RemovePet();
    else
        SetCurState(State::Return);
}

void PetAI::BattleBegin() {
    SetCurState(State::Battle);
    // Patience counts from now until a movement with a path sets a later end.
    _latestMovementEndTime = TargetAnimal().GetMoveServerTime();
}

// Wherever the server leads it, it goes.
void PetAI::MovementProcessed(const Messages::Movement& movement) {
    if (CurState() != State::Battle)
        BattleBegin();
    // The last point's time is when the pet arrives. BattleBegin has just written the same field,
    // so this must follow it. An empty path doesn't prolong the battle.
    if (!movement.Path.empty())
        _latestMovementEndTime = movement.Path.back().Time;
}

Routine PetAI::BattleDoing() {
    constexpr double Patience = 3;
    while (!IsInterrupted()) {
        // If the last path ends at server time 120, the battle is over once 123 has passed without
        // a new one.
        if (TargetAnimal().GetMoveServerTime() - _latestMovementEndTime > Patience) {
            BattleEnd();
            co_return;
        }
        co_await engine::NextFrame();
    }
}

// --- Death

void PetAI::OnSurvivalGaugeUpdated(CharacterBehavior& body) {
    if (body.IsAlive() || !_isInitiallyLocated)
        return;
    // Asked before the state changes, so further gauge updates on a dead pet don't report its
    // death again. Only the local player's own pet is reported.
    if (CurState() != State::Dead && IsLocalPlayer(Master()))
        Session::Happened("pet", "dead");
    SetCurState(State::Dead);
}

// For a pet that is already dead when its gauge arrives. Its death is not reported, since it
// didn't happen now.
void PetAI::OnSurvivalGaugeInitialized(CharacterBehavior& body) {
    if (body.IsAlive())
        return;
    SetCurState(State::Dead);
    StartRoutine(SpawnAlreadyDead());
}

Routine PetAI::SpawnAlreadyDead() {
    // Its place is taken from the master, so both he and the player's position must be there
    // first.
    co_await engine::Until([this] { return TerrainA6::IsPlayerInitialized() && Master(); });
    AnimalBehavior& body = TargetAnimal();
    Locate(MasterPos(), false);
    // The direction, from 0 to 359 degrees, comes from the entity's id: bodies lie in different
    // directions, yet the same one doesn't turn when it is created again during the same run.
    body.TurnToYaw(static_cast<float>(std::hash<std::string>()(body.EntityId) % 360), true);
    body.SetServerSideRootMotionEnable(true);
    body.PlayToLast(Vehicle().DeadMotion());
}

Routine PetAI::DeadDoing() {
    AnimalBehavior& body = TargetAnimal();
    body.SetServerSideRootMotionEnable(true);
    while (!body.IsAlive()) {
        // Starts the motion only when another clip is playing; otherwise it would begin anew each
        // frame. Unlooped, it isn't repeated.
        if (body.CurrentAnimClipName() != Vehicle().DeadMotion())
            CrossFade(Vehicle().DeadMotion(), false);
        co_await engine::NextFrame();
    }
    // Reached only when the pet lives again. Normal then decides whether it must catch up with its
    // master.
    TransitionTo(State::Normal, true);
}
