#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Listener.h"
#include "gamedata/ItemColor.h"
#include "player/animation/PlayerAnimationGraph.h"
#include "player/animation/RideMotionSet.h"

// Decides which motion the player's avatar shows: riding, what others have asked for, running or standing. It plays
// nothing itself: the choice goes with the avatar's movement to the server and, by the same way, to the avatar.
class LocalMotionUpdater {
public:
    // What the motions of standing and running depend on.
    enum class StandStateEnum { None, Stand, BattleStand, Hiding, HoldMode, Cold, Hot };
    enum class RunStateEnum { None, Run, Sprint, Aim, BattleRun, AimLoaded };

    LocalMotionUpdater();

    struct MotionOptions {
        float Time = 0;  // seconds; 0 plays it once
        float PlaybackRate = 1;
        bool ForceTransition = false;     // whatever plays now
        bool OverrideIdleMotion = false;  // until the avatar's animation stops
        std::string Equip;                // a model to hold meanwhile
        ItemColor EquipColor;
    };
    // Asks for a motion, by the name of a state or of a clip. Moving ends it.
    void Motion(std::string_view motion, MotionOptions options);
    void Motion(std::string_view motion) { Motion(motion, {}); }

    // Chooses anew; with a name only if that motion is shown now.
    void RefreshMotion(std::string_view targetMotion, bool force, bool clearReservations);
    void ConditionChanged() { RequestRefresh(false); }
    void ForceUpdate() { _motionUpdated = true; }  // the operator reports the motion again

    void SetStandState(StandStateEnum state);
    StandStateEnum StandState() const { return _standState; }
    void Hold(bool isHeld);  // somebody holds the avatar; afterwards it stands as before
    void SetRunState(RunStateEnum state);
    RunStateEnum RunState() const { return _runState; }
    void SetIsSleep(bool isSleep);
    void SetIsWaterCarried(bool isCarried);  // a river takes the avatar along
    bool IsWaterCarried() const { return _isWaterCarried; }
    bool IsWaterResist() const { return _isWaterResist; }

    // Riding. A ride begins and ends with a motion of its own.
    void Mount();
    void DisMount();
    float GetDisMountMotionLength() const;
    void UpdateRideMotionSet(std::string_view vehicle);

    // For the operator, in each frame.
    void ProcessMotionTimer();
    void UpdateMovingCondition(bool movedByManual);
    bool GetCurrentMotionClip(std::string& clip);  // whether the choice has changed since the last call
    std::uint8_t GetCurrentMotionOption(bool yawSnap) const;
    void ReserveMotionEquipment() const;
    float PlaybackRate() const { return _playbackRate; }
    bool IsStanding() const { return _currentMotionState == "Stand" && _reservedMotions.empty(); }  // and does nothing
    const Player::Animation::PlayerAnimationClipInfo* CurrentClipInfo() const { return _currentClipInfo; }

private:
    enum class AnimRefreshStatus { None, Refresh, ForceRefresh };
    enum class RideMotionState { None, Riding, Mount, DisMount };

    struct ReservedMotion {
        std::string Motion;
        float PlaybackRate;
        float PlayUntil;  // 0 for once; `UntilAnimationStops`
        bool ForceTransition;
        std::string Equip;
        ItemColor EquipColor;
    };
    // How a motion is to be shown.
    struct Presentation {
        float PlaybackRate = 1;
        bool Force = false;
        std::string Equip;
        ItemColor EquipColor;
    };
    static constexpr float UntilAnimationStops = -1;

    void RequestRefresh(bool force);
    void CheckReserveAnimTimer();
    void UpdateCurrentMotionClip();
    void UpdateRidingMotion();
    bool IsAnimPlaying() const;
    bool CheckReservedMotions();
    bool TrySetMotionByState(std::string_view state, const Presentation& how);
    bool TrySetMotionByStateClip(std::string_view clip, std::string_view state, const Presentation& how);
    bool IsReplaceable(const Player::Animation::PlayerAnimationClipInfo& target, bool force) const;
    void SetMotionRefreshTime(const Player::Animation::PlayerAnimationClipInfo& target);
    float CheckStateConditions(const Player::Animation::PlayerAnimationStateClip& clip) const;
    float CheckStateCondition(const Player::Animation::PlayerAnimationCondition& condition) const;
    void FatigueEffectChanged();

    StandStateEnum _standState = StandStateEnum::None;
    std::optional<StandStateEnum> _stateBeforeHold;  // while it is held
    RunStateEnum _runState = RunStateEnum::None;
    bool _isWaterCarried = false;
    bool _isWaterResist = false;
    bool _isSleep = false;
    bool _movedByManual = false;

    std::vector<ReservedMotion> _reservedMotions;  // the newest last
    AnimRefreshStatus _motionRefreshStatus = AnimRefreshStatus::None;
    float _motionRefreshTime = 0;      // the current clip ends then; 0 for never
    std::string _exitTransitionState;  // what follows it
    std::string _exitTransitionClip;

    std::string _currentMotionState = "Stand";
    std::string _currentMotionClip = "Barehand_Stand";
    const Player::Animation::PlayerAnimationClipInfo* _currentClipInfo = nullptr;
    std::string _currentEquip;
    ItemColor _currentEquipColor;
    float _playbackRate = 1;
    bool _motionUpdated = false;
    double _askedAt = 0;  // when the present motion was; in the time of movements

    RideMotionState _rideState = RideMotionState::None;
    MotionInfo::RideMotionSet _rideMotionSet;
    Listener _fatigue;
};
