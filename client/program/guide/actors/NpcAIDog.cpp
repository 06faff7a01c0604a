/*
 * Decides what the dog does next. DefineStates ties the states to routines; these, and the
 * transition checks that run during a walk, compare the distances between dog, player and the
 * place to lead to, and pass on the next state through SetCurState. Requests from the guide change
 * the state in the same way, though some of them are held back during the intro states. Leading,
 * barking and the farewell share one stored tile as their goal.
 */
#include "guide/actors/NpcAIDog.h"

#include <glm/geometric.hpp>

#include "core/KUtility.h"
#include "core/Maths.h"
#include "creatures/AnimalBehavior.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "map/indicators/MapIndicators.h"
#include "player/PlayerBehavior.h"
#include "render/bones/BoneLookAtTarget.h"
#include "sound/SoundManager.h"
#include "uikit/PresetColor.h"
#include "world/TerrainA6.h"

using engine::Routine;
using engine::Time;
using engine::Vec3;
using Logic::Map::IndicatorType;

// These are the tuning values. The tile to lead to, the map flag and the beacon change at run time
// and stay out.
REFLECT_COMPONENT(NpcAIDog, engine::Component,
                  FIELDS(_bikeLickMotion, _introPosFromPlayer, _introYaw, _introMotion, _introSitMotion,
                         _introSitDuringTime, _introSitEndMotion, _locationOffsetAfterCure, _standMotion, _runMotion,
                         _walkMotion, _barkMotion, _happyMotion, _turnMotion, _idleMotion, _reactDistance,
                         _followDistanceMin, _followDistanceMax, _walkToPOIDistance, _runSpeed, _walkSpeed,
                         _appearDiatanceFromPlayer, _distanceThreshould, _beaconName, _barkDurationMin,
                         _barkDurationMax, _barkAtNormalProbability, _chaseAtNormalProbability,
                         _idleAtNormalProbability, _standAtNormalProbability, _barkAfterChaseProbability,
                         _barkAfterAggressProbability, _farewellSound, _turnMotionAcivateAngle),
                  CALLS())

AnimalBehavior& NpcAIDog::TargetAnimal() const {
    return *Object().Get<AnimalBehavior>();
}

void NpcAIDog::DefineStates() {
    const auto master = [this] { return MasterPos(); };
    AddState(State::PrepareIntroToMMO, {.Entered =
                                            [this] {
                                                TargetAnimal().Play(_bikeLickMotion, true, 0, 1);
                                                RepositionToIntro();
                                            },
                                        .Doing = [] { return Routine(); }});
    AddState(State::IntroToMMO, {.Entered =
                                     [this] {
                                         ShowBeacon(false);
                                         RepositionToIntro();
                                     },
                                 .Doing = [this] { return IntroToMMODoing(); }});
    AddState(State::AfterCure, {.Doing = [this] { return AfterCureDoing(); }});
    AddState(State::IntroduceDog, {.Doing = [this] { return IntroduceDogDoing(); }});
    AddState(State::Normal, {.Entered = [this] { TargetAnimal().CrossFade(_standMotion, 0.1f, true, 0, 1); },
                             .Doing = [this] { return NormalDoing(); }});
    // The walk must not end at the target: CoMoveTo would stop at 100 units, while
    // ChaseTransitions waits for less than 50 by default and would not get to choose the next
    // state.
    AddState(State::Chase, {.Doing = [this, master] {
                 return CoMoveTo(
                     master, [this] { return ChaseTransitions(); }, _runMotion, _runSpeed, false, 0.1f);
             }});
    AddState(State::MoveToPOI, {.Doing = [this] { return CoLeadToPOI(); }});
    AddState(State::Aggress, {.Doing = [this, master] {
                 return CoMoveTo(
                     master, [this] { return AggressTransitions(); }, _runMotion, _runSpeed, false, 0.1f);
             }});
    AddState(State::Bark, {.Doing = [this] { return BarkDoing(); }});
    AddState(State::Happy, {.Doing = [this] { return ReactDoing(_happyMotion); }});
    AddState(State::Idle, {.Doing = [this] { return ReactDoing(_idleMotion); }});
    AddState(State::Farewell, {.Doing = [this] { return FarewellDoing(); }});
}

void NpcAIDog::OnAwake() {
    TargetAnimal().SetServerSideRootMotionEnable(false);
    // May come up empty; ShowBeacon then does nothing.
    _beacon = KUtility::FindObjectByName(&Object(), _beaconName, false);
    SoundManager::PrepareEvent(_farewellSound);
}

// Outside the first scene it comes running from afar.
Routine NpcAIDog::OnStart() {
    constexpr const char* GuideId = "666";
    // AddToMapIndicator uses the id as the key of the icon, so it has to be set first. The intro
    // needs it too, hence its place before the early return.
    TargetAnimal().EntityId = GuideId;
    if (IsInIntroStates())
        co_return;
    SetCurState(State::Chase);
    if (auto* head = Object().Get<BoneLookAtTarget>())
        head->AutoChangeTarget = false;
    // The lines below need the player's position and the conversion of world positions, so both
    // have to be ready. The state is already Chase during this wait.
    co_await engine::Until([] { return TerrainA6::IsPlayerInitialized() && PlayerBehavior::LocalPlayer; });
    const Vec3 player = PlayerBehavior::LocalPlayer->CurrentPosition();
    const Vec3 inland = TerrainA6::WorldPositionToClientPosition(Vec3(512, 512, 0));
    TargetAnimal().SetCurrentPosition(
        Utils::Maths::Make2D(Utils::Maths::KeepDistancePos(player, inland, _appearDiatanceFromPlayer)));
    AddToMapIndicator();
}

Routine NpcAIDog::OnBeforeDoingState() {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Without a player the master becomes null, which the walking loops and NormalDoing test for.
    SetMaster(player ? &player->Object() : nullptr);
    if (!player)
        co_await engine::Seconds(1);
    else if (auto* head = Object().Get<BoneLookAtTarget>())
        head->SetLookTarget(&player->Object(), true);
}

void NpcAIDog::OnDisable() {
    MapIndicators::Remove(TargetAnimal().EntityId, IndicatorType::GuideDog);
}

void NpcAIDog::AddToMapIndicator() {
    if (_isMapIndicatorAdded)
        return;
    constexpr int Size = 16, Depth = 30;
    auto* icon = MapIndicators::GetOrAdd<MapIconIndicator>(TargetAnimal().EntityId, IndicatorType::GuideDog);
    if (!icon)
        return;
    // Set only once there is an icon, so that a failed attempt is repeated at the next call.
    _isMapIndicatorAdded = true;
    icon->SetTarget(&Object());
    icon->SetIcon("icon_map_animal", PresetColor::UISkyBlue, Size, Depth);
}

void NpcAIDog::ShowBeacon(bool isShown) const {
    if (_beacon)
        _beacon->SetActive(isShown);
}

// --- The place to lead to

Vec3 NpcAIDog::POIClientPosition() const {
    // Only the tile is stored; the client position is worked out at each call.
    return TerrainA6::WorldPositionToClientPosition(TerrainA6::TilePositionToWorldPosition(_poiTilePos, false));
}
float NpcAIDog::DistanceToPOI() const {
    return glm::distance(Place().Position(), POIClientPosition());
}
float NpcAIDog::DistanceMasterToPOI() const {
    return glm::distance(MasterPos(), POIClientPosition());
}
bool NpcAIDog::IsMasterMoreCloseToPOI() const {
    return Master() && DistanceMasterToPOI() < DistanceToPOI();
}

void NpcAIDog::SetPOIPosTile(const engine::Vec2& tilePos) {
    AddToMapIndicator();
    _poiTilePos = tilePos;
    // During the intro only the tile is kept and the scene goes on; NormalDoing can take it up
    // later. Otherwise the dog leads at once if the player is nearer to the place than it is, and
    // comes to him first if not. The comparison needs the new tile, so that is stored before.
    if (!IsInIntroStates())
        SetCurState(IsMasterMoreCloseToPOI() ? State::MoveToPOI : State::Chase);
}

void NpcAIDog::SetPOIPos(const Vec3& clientPos) {
    SetPOIPosTile(TerrainA6::ClientPositionToTilePosition(clientPos));
}

// Overwrites the place to lead to, since FarewellDoing runs to the same tile. Unlike SetPOIPosTile
// and MoveCloseToPlayer, it changes the state even during the intro.
void NpcAIDog::SetFarewellTile(const engine::Vec2& tilePos) {
    _poiTilePos = tilePos;
    SetCurState(State::Farewell);
}

void NpcAIDog::MoveCloseToPlayer() {
    if (!IsInIntroStates())
        SetCurState(State::Chase);
}

// --- What it decides

bool NpcAIDog::ChaseTransitions() {
    if (DistanceToMaster() >= _followDistanceMin)
        return false;
    const bool barks = engine::Random::Value() < _barkAfterChaseProbability;
    // Leading comes before the draw: the bark, with a chance of 0.3 by default, counts only when
    // the player isn't nearer to the place than the dog.
    SetCurState(IsMasterMoreCloseToPOI() ? State::MoveToPOI : barks ? State::Bark : State::Normal);
    return true;
}

bool NpcAIDog::MoveToPOITransitions() {
    constexpr float Arrived = 100;
    // Leading also ends when the player is 700 units away or more, by default. NormalDoing then
    // decides whether to chase him.
    const bool isOver = DistanceToMaster() >= _followDistanceMax || DistanceToPOI() < Arrived;
    if (isOver)
        SetCurState(State::Normal);
    return isOver;
}

// Like ChaseTransitions, but leading isn't among the outcomes; NormalDoing may still choose it
// afterwards.
bool NpcAIDog::AggressTransitions() {
    if (DistanceToMaster() >= _followDistanceMin)
        return false;
    SetCurState(engine::Random::Value() < _barkAfterAggressProbability ? State::Bark : State::Normal);
    return true;
}

Routine NpcAIDog::NormalDoing() {
    constexpr float WorthTheWay = 500;
    if (!Master())
        co_return;
    // With the defaults the dog chases beyond 900 units, and below 700 it leads if the place is
    // more than 500 away. In between, or near the place, it draws one of the choices. The gap
    // keeps it from switching to and fro at a single limit.
    if (DistanceToMaster() > _followDistanceMax + _distanceThreshould) {
        SetCurState(State::Chase);
    } else if (DistanceToMaster() < _followDistanceMax && DistanceToPOI() > WorthTheWay) {
        SetCurState(State::MoveToPOI);
    } else {
        const std::pair<float, State> choices[] = {{_barkAtNormalProbability, State::Bark},
                                                   {_chaseAtNormalProbability, State::Chase},
                                                   {_idleAtNormalProbability, State::Idle},
                                                   {_standAtNormalProbability, State::Normal}};
        float sum = 0;
        for (const auto& [weight, state] : choices)
            sum += weight;
        // The weights needn't add up to 1. With the defaults, a draw of 0.35 leaves 0.25 after
        // Bark and falls below zero at Chase, which is chosen. Should rounding leave a rest at the
        // end, the last entry, Normal, stays chosen.
        float draw = engine::Random::Value() * sum;
        State chosen = State::Normal;
        for (const auto& [weight, state] : choices) {
            chosen = state;
            if ((draw -= weight) < 0)
                break;
        }
        if (chosen == State::Normal) {
            co_await CoBeginMotion(_standMotion, MasterPos(), 0.1f);
            TurnTowards(MasterPos());
        } else {
            SetCurState(chosen);
        }
    }
    co_await engine::Seconds(1);
}

Routine NpcAIDog::BarkDoing() {
    const float duration = engine::Random::Range(_barkDurationMin, _barkDurationMax);
    co_await CoBeginMotion(_barkMotion, MasterPos(), 0.1f);
    for (const float end = Time::Now + duration; !IsInterrupted(); co_await engine::NextFrame()) {
        // When both hold, the time decides and Normal follows. Before that, a player who gets
        // nearer to the place than the dog cuts the bark short, so that it can lead him.
        if (Time::Now >= end || IsMasterMoreCloseToPOI()) {
            SetCurState(Time::Now >= end ? State::Normal : State::MoveToPOI);
            co_return;
        }
        TurnTowards(MasterPos());
    }
}

// It comes nearer first, so that the player sees it.
Routine NpcAIDog::ReactDoing(std::string motion) {
    if (DistanceToMaster() > _reactDistance) {
        // Fixed before the run, so that the dog doesn't follow a player who keeps moving.
        const Vec3 place = CalcMasterNearestPos(_reactDistance);
        co_await CoMoveTo([place] { return place; }, {}, _runMotion, _runSpeed, true, 0.1f);
    }
    TargetAnimal().CrossFade(motion, 0.1f, false, 0, 1);
    // The motion plays once, and its length decides when Normal follows; without a clip state that
    // happens at once.
    if (const engine::ClipState* state = TargetAnimal().GetCurAnimState())
        co_await engine::Seconds(state->Length());
    SetCurState(State::Normal);
}
