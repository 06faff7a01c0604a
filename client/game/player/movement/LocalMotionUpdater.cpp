/*
 * Chooses the clip that the local player's avatar shows and keeps the time at which the next one
 * follows. Changes of condition mostly leave just a request in `_motionRefreshStatus`;
 * GetCurrentMotionClip then settles it, preferring a riding clip, then the newest reserved motion,
 * then a basic state for movement and water. The pick goes through TrySetMotionByStateClip, the
 * one place that replaces the current clip. ProcessMotionTimer raises requests when a reservation
 * runs out, the animation stops or a clip reaches its end. Clips and reservations are timed by
 * Time::Now, but `_askedAt` by the clock of movements, so the two must not be compared.
 */
#include "player/movement/LocalMotionUpdater.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/log/Missing.h"
#include "engine/math/Random.h"
#include "engine/objects/SceneObject.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerCondition.h"
#include "player/PlayerController.h"
#include "player/animation/MotionMap.h"
#include "player/animation/PlayerAnimationClipManager.h"
#include "player/movement/MoveMsgGenerator.h"
#include "player/riding/Driver.h"
#include "shared/NetworkEnums.h"

using engine::Time;
using namespace Player::Animation;
using enum PlayerAnimationClipTag;

namespace {
constexpr float DefaultFade = 0.1f;  // seconds

PlayerAnimationClipManager& Clips() {
    return *PlayerAnimationClipManager::Instance();
}

// Without a local player this is false, so callers treat a missing player like a dead one.
bool IsAlive() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player && player->IsAlive();
}

Driver* GetDriver() {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player ? player->Driver() : nullptr;
}

bool IsRefreshProhibited() {
    const PlayerController* controller = PlayerController::Instance();
    return controller && controller->IsProhibitAnimRefresh;
}

// Reads the first condition, so the transition must have one. Text that is not a number leaves 0,
// which SetMotionRefreshTime takes as no offset.
float SecondsOf(const PlayerAnimationClipTrasitionInfo& transition) {
    const std::string& value = transition.Conditions.front().Value;
    float seconds = 0;
    std::from_chars(value.data(), value.data() + value.size(), seconds);
    return seconds;
}
}

LocalMotionUpdater::LocalMotionUpdater() : _rideMotionSet(*MotionInfo::MotionMap::Instance().GetRideMotion("")) {
    // The listener runs only on a change, so the direct call below takes up the effect that is
    // already in force.
    _fatigue.Hear(PlayerCondition::FatigueEffectChanged, [this] { FatigueEffectChanged(); });
    FatigueEffectChanged();
}

// His body takes up a motion a moment after it was asked for: until then it may still show the end of the one before.
bool LocalMotionUpdater::IsAnimPlaying() const {
    constexpr double TakeUpTime = 0.1;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Both times here are on the clock of movements. A motion asked for at 20.0 counts as playing
    // until 20.1, even if the avatar reports nothing yet; without this a new motion would look
    // finished at once and be replaced.
    return player && (player->IsAnimPlaying() || player->GetMoveServerTime() < _askedAt + TakeUpTime);
}

// A forced change stays one, whatever else is asked for in the same frame.
void LocalMotionUpdater::RequestRefresh(bool force) {
    if (force)
        _motionRefreshStatus = AnimRefreshStatus::ForceRefresh;
    else if (_motionRefreshStatus == AnimRefreshStatus::None)
        _motionRefreshStatus = AnimRefreshStatus::Refresh;
}

// Puts the motion on top of the reservations and leaves a request; CheckReservedMotions takes it
// up at the next choice. A rider's motions come from UpdateRidingMotion alone, so anything asked
// for meanwhile is dropped, not kept for later.
void LocalMotionUpdater::Motion(std::string_view motion, MotionOptions options) {
    const Driver* driver = GetDriver();
    if (motion.empty() || (driver && driver->IsRiding()))
        return;
    const PlayerController* controller = PlayerController::Instance();
    if (controller && controller->IsSeated() && !options.ForceTransition && !options.OverrideIdleMotion)
        return;  // he would do it standing on his seat
    // Asking again replaces the reservation on top, with its new time and equipment, instead of
    // piling up copies that would play one after another. The same name deeper down stays.
    while (!_reservedMotions.empty() && _reservedMotions.back().Motion == motion)
        _reservedMotions.pop_back();
    // The sign tells CheckReservedMotions how the motion ends: -1 with the animation, 0 after one
    // showing, above 0 at that moment. With Time 3 at Time::Now 10 it becomes 13.
    // OverrideIdleMotion wins over a given Time.
    const float until = options.OverrideIdleMotion ? UntilAnimationStops
                        : options.Time > 0         ? Time::Now + options.Time
                                                   : 0;
    _reservedMotions.push_back({std::string(motion), options.PlaybackRate, until, options.ForceTransition,
                                std::move(options.Equip), options.EquipColor});
    RequestRefresh(options.ForceTransition);
}

void LocalMotionUpdater::RefreshMotion(std::string_view targetMotion, bool force, bool clearReservations) {
    // A name that is not shown now ends the call here, so the reservations are kept too, whatever
    // clearReservations says.
    if (!targetMotion.empty() && targetMotion != _currentMotionState && targetMotion != _currentMotionClip)
        return;
    RequestRefresh(force);
    if (clearReservations)
        _reservedMotions.clear();
}

void LocalMotionUpdater::SetStandState(StandStateEnum state) {
    if (std::exchange(_standState, state) != state)
        RequestRefresh(false);
}

void LocalMotionUpdater::Hold(bool isHeld) {
    // A second Hold(true) would save HoldMode as the state to return to, and a release without a
    // hold would read an empty optional. The optional itself marks whether the avatar is held.
    if (isHeld == _stateBeforeHold.has_value())
        return;
    if (isHeld) {
        _stateBeforeHold = _standState;
        SetStandState(StandStateEnum::HoldMode);
    } else {
        SetStandState(*std::exchange(_stateBeforeHold, std::nullopt));
    }
}

void LocalMotionUpdater::SetRunState(RunStateEnum state) {
    if (std::exchange(_runState, state) != state)
        RequestRefresh(false);
}

void LocalMotionUpdater::SetIsSleep(bool isSleep) {
    if (std::exchange(_isSleep, isSleep) == isSleep)
        return;
    // Waking only needs a new choice. Falling asleep plays "Rest" just from "Stand"; in other
    // states the flag is merely kept, for clips with an IsSleep condition.
    if (!isSleep)
        RequestRefresh(false);
    else if (_currentMotionState == "Stand")
        Motion("Rest");
}

void LocalMotionUpdater::SetIsWaterCarried(bool isCarried) {
    // While the current clip resists the flow, the river cannot take him, whatever the caller
    // reports.
    isCarried &= !_isWaterResist;
    if (std::exchange(_isWaterCarried, isCarried) != isCarried)
        RequestRefresh(false);
}

void LocalMotionUpdater::FatigueEffectChanged() {
    const std::string& effect = PlayerCondition::FatigueEffect;
    // Any effect other than "hot" and "cold" gives the plain Stand.
    _standState = effect == "hot"    ? StandStateEnum::Hot
                  : effect == "cold" ? StandStateEnum::Cold
                                     : StandStateEnum::Stand;
    RequestRefresh(false);
}

// Sets only the phase. UpdateRidingMotion then picks the clip for it, and CheckReserveAnimTimer
// moves on to Riding when that clip ends. Mounting again during a ride changes nothing.
void LocalMotionUpdater::Mount() {
    if (_rideState != RideMotionState::Riding)
        _rideState = RideMotionState::Mount;
}

void LocalMotionUpdater::DisMount() {
    if (_rideState == RideMotionState::Riding || _rideState == RideMotionState::Mount)
        _rideState = RideMotionState::DisMount;
}

float LocalMotionUpdater::GetDisMountMotionLength() const {
    const PlayerAnimationClipInfo* clip = Clips().GetPlayerAnimationClipInfo(_rideMotionSet.DisMount);
    // Counts one second if the clip is unknown.
    return clip ? clip->Length : 1;
}

// A vehicle without an entry keeps the set used before, so there is always one to ride with.
void LocalMotionUpdater::UpdateRideMotionSet(std::string_view vehicle) {
    if (const auto* motions = MotionInfo::MotionMap::Instance().GetRideMotion(vehicle))
        _rideMotionSet = *motions;
}

// While a cutscene plays or refreshing is prohibited, nothing expires here. Times that pass
// meanwhile are acted on at the first call afterwards.
void LocalMotionUpdater::ProcessMotionTimer() {
    const PlayerController* controller = PlayerController::Instance();
    if (!controller || controller->CutScenePlayMode() || controller->IsProhibitAnimRefresh)
        return;
    if (!_reservedMotions.empty()) {
        const ReservedMotion& top = _reservedMotions.back();
        // Only the newest reservation is looked at, and at most one goes per call. Those with 0 or
        // -1 do not end by the clock and are left to CheckReservedMotions.
        if (top.PlayUntil > 0 && Time::Now >= top.PlayUntil) {
            // A reservation that is not the motion on show can go without a new choice.
            if (top.Motion == _currentMotionState || top.Motion == _currentMotionClip)
                RequestRefresh(false);
            _reservedMotions.pop_back();
        }
    }
    if (!IsAnimPlaying())
        RequestRefresh(false);
    CheckReserveAnimTimer();
}

// What follows a clip that has ended.
void LocalMotionUpdater::CheckReserveAnimTimer() {
    if (_motionRefreshTime <= 0 || Time::Now < _motionRefreshTime)
        return;
    // Cleared first, since the change below may set a new end; clearing it later would lose that
    // one.
    _motionRefreshTime = 0;
    if (_rideState == RideMotionState::Mount)
        _rideState = RideMotionState::Riding;
    else if (_rideState == RideMotionState::DisMount)
        _rideState = RideMotionState::None;

    // These must be copies: SetMotionRefreshTime overwrites both members while the new clip is
    // being set, and the views passed along would then show the changed text.
    const std::string state = _exitTransitionState, clip = _exitTransitionClip;
    if (!clip.empty())
        TrySetMotionByStateClip(clip, state, {.Force = true});
    else if (!state.empty())
        TrySetMotionByState(state, {.Force = true});
    else
        RequestRefresh(IsAlive());
}

void LocalMotionUpdater::UpdateMovingCondition(bool movedByManual) {
    if (std::exchange(_movedByManual, movedByManual) == movedByManual)
        return;
    RequestRefresh(false);
    // Only setting off drops the reservations; on stopping, those made during the move remain.
    if (movedByManual)
        _reservedMotions.clear();
}

bool LocalMotionUpdater::GetCurrentMotionClip(std::string& clip) {
    UpdateCurrentMotionClip();
    clip = _currentMotionClip;
    // Reading clears the flag, so a change is told once. A second caller in the same frame would
    // take it from the first.
    return std::exchange(_motionUpdated, false);
}

void LocalMotionUpdater::UpdateCurrentMotionClip() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return;
    const Driver* driver = GetDriver();
    if (player->IsAlive() && driver && driver->IsRiding() && _rideState != RideMotionState::None) {
        UpdateRidingMotion();
        return;
    }
    // With no request pending the current clip stays. A reserved motion that could be looked up
    // settles the request, even if it was refused.
    if (_motionRefreshStatus == AnimRefreshStatus::None || CheckReservedMotions())
        return;
    const bool isForced = _motionRefreshStatus == AnimRefreshStatus::ForceRefresh;
    if (!player->IsAlive()) {
        // The dead stay in their state; only the clip within it is chosen again, at the same rate.
        TrySetMotionByState(_currentMotionState, {.PlaybackRate = _playbackRate, .Force = isForced});
        return;
    }
    // Moving and standing use different depths. At exactly Waist, a moving player shows
    // "Water_Swim", but one who stops shows "Stand", because "Water_Idle" needs more than Waist or
    // a current that carries him.
    const bool isInWater = player->WaterDepthLevel() > TerrainWater::WaterDepthLevel::Foot;
    const bool isSwimming = player->WaterDepthLevel() > TerrainWater::WaterDepthLevel::Waist;
    const char* state = _movedByManual                  ? isInWater ? "Water_Swim" : "Run"
                        : isSwimming || _isWaterCarried ? "Water_Idle"
                                                        : "Stand";
    TrySetMotionByState(state, {.Force = isForced});
}

// The rider moves with his mount.
void LocalMotionUpdater::UpdateRidingMotion() {
    // The caller has made sure that there is a driver.
    Driver& driver = *GetDriver();
    driver.UpdateVehicleMovingMotion(_movedByManual);
    const std::string& clip = _rideState == RideMotionState::DisMount ? _rideMotionSet.DisMount
                              : _rideState == RideMotionState::Mount  ? _rideMotionSet.Mount
                              : _movedByManual                        ? _rideMotionSet.RunMount
                                                                      : _rideMotionSet.StandMount;
    const PlayerAnimationClipInfo* info = Clips().GetPlayerAnimationClipInfo(clip);
    // Setting off again from the same clip would restart its end time, and mounting would never
    // finish.
    if (!info || clip == _currentMotionClip)
        return;
    // Fits one pass of the rider's clip into one cycle of the mount: a clip of 1.2 seconds over a
    // cycle of 0.8 plays at 1.5. Mounting, dismounting and mounts without a cycle use 1.
    const float cycle = _rideState == RideMotionState::Riding ? driver.GetVehicleMotionLength() : 0;
    TrySetMotionByStateClip(clip, "Ride", {.PlaybackRate = cycle > 0 ? info->Length / cycle : 1, .Force = true});
}

bool LocalMotionUpdater::CheckReservedMotions() {
    const auto isOver = [this](const ReservedMotion& motion) {
        // A motion that waits for the animation to stop must have been shown first; otherwise the
        // end of the clip before it would already remove it.
        const bool hasBegun = motion.Motion == _currentMotionState || motion.Motion == _currentMotionClip;
        return motion.PlayUntil > 0 ? Time::Now >= motion.PlayUntil
                                    : motion.PlayUntil < 0 && hasBegun && !IsAnimPlaying();
    };
    while (!_reservedMotions.empty() && isOver(_reservedMotions.back()))
        _reservedMotions.pop_back();
    if (_reservedMotions.empty())
        return false;
    // A copy, since a motion to be played once leaves the list before it is used.
    const ReservedMotion motion = _reservedMotions.back();
    if (motion.PlayUntil == 0)
        _reservedMotions.pop_back();
    const Presentation how{motion.PlaybackRate, motion.ForceTransition, motion.Equip, motion.EquipColor};
    // The name is tried as a state, then as a clip. A clip found this way has no state, so
    // `_currentMotionState` becomes empty.
    return TrySetMotionByState(motion.Motion, how) || TrySetMotionByStateClip(motion.Motion, "", how);
}

// The clip whose conditions fit best.
bool LocalMotionUpdater::TrySetMotionByState(std::string_view state, const Presentation& how) {
    const PlayerAnimationStateInfo* info = Clips().GetPlayerAnimationStateInfo(state);
    if (!info)
        return false;
    const PlayerAnimationStateClip* best = nullptr;
    float bestScore = -1;
    // Starting at -1 shuts out clips with a failed condition, while one without conditions scores
    // 0 and serves as a fallback. Of equal scores the first in the list wins. If none fits, the
    // request stays pending and is tried again at the next call.
    for (const PlayerAnimationStateClip& clip : info->Clips)
        if (const float score = CheckStateConditions(clip); score > bestScore) {
            best = &clip;
            bestScore = score;
        }
    return best && TrySetMotionByStateClip(best->Clip, info->State, how);
}

// True means that the request is settled, not that the clip has changed: it may be prohibited,
// already shown or not replaceable. Only an unknown clip gives false, which lets the caller try
// something else.
bool LocalMotionUpdater::TrySetMotionByStateClip(std::string_view clip, std::string_view state,
                                                 const Presentation& how) {
    _motionRefreshStatus = AnimRefreshStatus::None;
    if (!how.Force && IsRefreshProhibited())
        return true;
    const PlayerAnimationClipInfo* target = Clips().GetPlayerAnimationClipInfo(clip, state);
    if (!target) {
        engine::Log::Missing("motion", clip);
        return false;
    }
    // A clip that is already shown is not restarted; its end time, rate and equipment stay as they
    // were.
    if (clip == _currentMotionClip || !IsReplaceable(*target, how.Force))
        return true;

    SetMotionRefreshTime(*target);
    _currentClipInfo = target;
    _currentMotionState = state;
    _currentMotionClip = clip;
    _currentEquip = how.Equip;
    _currentEquipColor = how.EquipColor;
    _playbackRate = how.PlaybackRate;
    _isWaterResist = target->HasAnimTag(WaterFlowResist);
    // A clip that resists the flow also ends being carried.
    _isWaterCarried &= !_isWaterResist;
    _motionUpdated = true;
    _askedAt = MoveMsgGenerator::Now();
    return true;
}

bool LocalMotionUpdater::IsReplaceable(const PlayerAnimationClipInfo& target, bool force) const {
    const Driver* driver = GetDriver();
    const bool isRiding = driver && driver->IsRiding();
    // These hold even for a forced change: while the player moves, a clip without the Run tag is
    // refused, and when he stands, one that has it.
    if (target.HasAnimTag(Run) != _movedByManual || (target.HasAnimTag(Riding) && !isRiding) ||
        (!target.HasAnimTag(Dead) && !IsAlive()))
        return false;
    const PlayerAnimationClipInfo* current =
        Clips().GetPlayerAnimationClipInfo(_currentMotionClip, _currentMotionState);
    const bool isWeaker = current && Clips().GetTagLevel(&target) < Clips().GetTagLevel(current);
    const bool isIrrevocable = _currentClipInfo && _currentClipInfo->HasAnimTag(Irrevocable);
    // Force or a finished animation lets a weaker clip replace a stronger one, and any clip an
    // irrevocable one. For the dead a finished animation does not count, so their last clip holds.
    return (!isWeaker && !isIrrevocable) || force || (IsAlive() && !IsAnimPlaying());
}

// When the new clip ends, and what follows it.
void LocalMotionUpdater::SetMotionRefreshTime(const PlayerAnimationClipInfo& target) {
    const auto* exit = Clips().GetTransitionCondition(target.Transitions, TransitionCondition::OnFinished);
    _exitTransitionState = exit ? exit->State : "";
    _exitTransitionClip = exit ? exit->Clip : "";
    const float offset = exit ? SecondsOf(*exit) : 0;
    const float fade = target.FadeOutTime < 0 ? DefaultFade : target.FadeOutTime;
    // A loop ends by itself only if its exit names an offset.
    if (target.IsLoop && offset == 0) {
        _motionRefreshTime = 0;
        return;
    }
    // A positive offset counts from the start, a negative one back from the end, and the fade is
    // taken off either way. With length 2, fade 0.1 and Time::Now 10, the end is 11.9 without an
    // offset, 11.4 with 1.5 and 11.6 with -0.3.
    _motionRefreshTime = Time::Now - fade + (offset > 0 ? offset : target.Length + offset);
}

// All conditions have to hold; the more there are, the better the clip fits.
float LocalMotionUpdater::CheckStateConditions(const PlayerAnimationStateClip& clip) const {
    float score = 0;
    for (const PlayerAnimationCondition& condition : clip.Conditions) {
        const float result = CheckStateCondition(condition);
        if (result < 0)
            return -1;
        score += result;
    }
    return score;
}

// Gives 1 if the condition holds and a negative number if not, which rules the clip out.
// Conditions without any values fail, and so does everything when there is no player.
float LocalMotionUpdater::CheckStateCondition(const PlayerAnimationCondition& condition) const {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return -1;
    const std::vector<int>& values = condition.GetValues();
    const auto isOneOf = [&](auto value) {
        return std::ranges::count(values, static_cast<int>(value)) > 0 ? 1.0f : -1.0f;
    };
    // The first value says what the flag has to be: IsTired with 0 fits only a player who is not
    // tired.
    const auto is = [&](bool flag) { return !values.empty() && flag == (values[0] != 0) ? 1.0f : -1.0f; };
    using enum TerrainWater::WaterDepthLevel;
    switch (static_cast<StateClipCondition>(condition.GetConditionType())) {
        case StateClipCondition::Framework:
            return isOneOf(player->CurrentWeaponFramework());
        case StateClipCondition::StandState:
            return isOneOf(_standState);
        // The new clip is not set yet during the choice, so `_currentClipInfo` is still the
        // previous one. A leading "!" reverses the test; with nothing after it the condition
        // fails.
        case StateClipCondition::PrevState: {
            std::string_view value = condition.Value;
            const bool isNegated = value.starts_with('!');
            value.remove_prefix(isNegated ? 1 : 0);
            return !value.empty() && Clips().CheckClip(_currentClipInfo, value) != isNegated ? 1.0f : -1.0f;
        }
        case StateClipCondition::IsMoving:
            return is(_movedByManual);
        case StateClipCondition::RunState:
            return isOneOf(_runState);
        case StateClipCondition::IsInWater:
            return is(player->WaterDepthLevel() > Foot);
        case StateClipCondition::IsSwimming:
            return is(player->WaterDepthLevel() > Waist);
        case StateClipCondition::TargetSize: {
            const auto* target = player->Target() ? player->Target()->Get<CharacterBehavior>() : nullptr;
            return target ? isOneOf(target->Size()) : -1;
        }
        case StateClipCondition::Random:
            // Adds a random share scaled by the first value, so that clips which otherwise score
            // the same take turns by chance.
            return values.empty() ? -1 : engine::Random::Value() * static_cast<float>(values[0]);
        case StateClipCondition::IsWaterCarried:
            return is(_isWaterCarried);
        case StateClipCondition::IsBushWhack:
            return is(player->IsBushWhacking);
        case StateClipCondition::IsTired:
            return is(player->IsTired());
        case StateClipCondition::IsRoadRunning:
            return is(player->IsRoadRunning);
        case StateClipCondition::IsSleep:
            return is(_isSleep);
        case StateClipCondition::IsNovice:
            return is(Session::IsPrologueMode());
    }
    // A type not listed above neither helps nor rules out the clip.
    return 0;
}

std::uint8_t LocalMotionUpdater::GetCurrentMotionOption(bool yawSnap) const {
    using namespace NetworkEnums;
    int option = PC_CLIENTSIDE_MOTION | ALIGN_TO_PATH;
    if (yawSnap)
        option |= SNAP_ANGLE_BEGIN;
    // A motion with a blend tree is reported as looping, whatever its clip info says.
    if (Clips().GetBlendTree(_currentMotionClip))
        option |= LOOPING;
    else if (_currentClipInfo)
        option |= (_currentClipInfo->IsLoop ? LOOPING : 0) |
                  (_currentClipInfo->HasAnimTag(RootMotion) ? USE_LOCAL_ROOT_YAW : 0);
    // The flags travel as one byte; one above 255 would be lost here.
    return static_cast<std::uint8_t>(option);
}

void LocalMotionUpdater::ReserveMotionEquipment() const {
    // The equipment belongs to the current clip: each change of clip replaces it, and a motion
    // without any leaves it empty, so nothing is handed over.
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer; player && !_currentEquip.empty())
        player->ReserveMotionEquipment(_currentEquip, _currentEquipColor);
}
