#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "combat/Action.h"
#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "messages/entities/Battle.h"
#include "net/ReplyMessageHandlerRegistrar.h"
#include "timers/Timer.h"

namespace Messages {
struct ActionBegun;
struct ActionReserved;
struct ActionStatus;
struct Actions;
struct ActivatedActions;
struct ActiveActionCanceled;
struct ActiveActionUsed;
struct AttackAlerted;
struct AttackCoolTimeUpdated;
struct AttackDirectionSelected;
struct BattleScenario;
struct ReactiveActionActivated;
struct ReactiveActionStandby;
struct VehicleProjectileFired;
}
struct Point2;
struct WorldPosition;
class ActionProgressGauge;
class CharacterBehavior;
class DamageRecorder;
class InjuryEffectEmitter;
class PlayerBehavior;

// The battle that the player is in. The server runs it: who hits whom, when and how hard. This is the client's picture
// of it, and the player's say in it: he asks for a fight, chooses a target, and reserves what is to be done next.
//
// Its operations stand in three files: how battles begin and end (CombatSystem.cpp), what the player asks for
// (CombatRequests.cpp), and his actions (CombatActions.cpp).
class CombatSystem : public GameSystem<CombatSystem> {
public:
    using SceneObject = engine::SceneObject;
    using Action = Logic::Combat::Action;
    using DamageDirection = Shared::Battle::DamageDirection;
    enum class State {
        None,
        Battle,
        Leaving,  // it ends soon, unless somebody strikes
        Waiting,  // an enemy waits for the player to accept the fight
    };

    CombatSystem();
    ~CombatSystem() override;

    engine::Signal<bool> ChangedCombatMode;
    engine::Signal<State> CombatStateChanged;
    engine::Signal<> TargetChanged;                            // of the own player
    engine::Signal<SceneObject*> WaitForAttackStarted;         // by that enemy, who may be out of view
    engine::Signal<float, SceneObject*> LeavingBattleStarted;  // seconds that are left, and the enemy
    engine::Signal<> ServerSideBattleBegun;
    engine::Signal<const std::string&> PolicyChanged;
    engine::Signal<> ActiveActionsUpdated;
    engine::Signal<const Messages::AttackAlerted&> AttackAlerted;
    engine::Signal<const Messages::VehicleProjectileFired&> VehicleProjectileFired;
    engine::Signal<const std::vector<DamageDirection>&> DirectionSelected;

    static inline bool DamageLogEnabled = false;  // for developers
    static inline bool AttackAlertEnabled = false;

    bool CombatMode() const { return _combatMode; }  // the own player fights
    void SetCombatMode(bool combatMode);
    State CombatState() const { return _combatState; }
    ::DamageRecorder& DamageRecorder() const;

    // The target itself is that of the own player's avatar.
    void SelectTarget(const SceneObject* attacker, SceneObject* enemy);
    void UnSelectTarget();

    // What the player asks for. The answer is a battle that begins, changes or ends.
    void TryServerSideBattleEnter(const SceneObject* target);
    void RequestServerSideBattleLeaving();
    void ReEnterBattle();
    void RequestAttack();
    R7Network::ReplyMessageHandlerRegistrar SendReserveAction(const std::string& actionKey);
    void RequestTargetChange(const std::string& entityId);
    void RequestTargetChange(const std::string& entityId, const Point2& tile);  // of what stands on the ground
    void RequestMoveTo(const engine::Vec3& position);                           // in the scene
    void RequestKeepPosition(const WorldPosition& position);
    void RequestChaseTarget();

    // Ways to fight that the server offers in this battle.
    std::vector<Messages::PolicyInfo> AvailablePolicies;
    bool RunAwayNow = false;    // the present one flees
    bool UseDirection = false;  // it asks from which side to strike
    const std::string& GetCurrentPolicyId() const { return _currentPolicy; }
    std::string GetValidPolicy(std::string_view policyId) const;  // that one, or the first that is offered
    void ChangePolicy(const std::string& policyId);
    R7Network::ReplyMessageHandlerRegistrar SelectDirectionPolicy(DamageDirection direction);

    static bool IsPvPEnabled();
    static bool IsHostilePlayer(const PlayerBehavior& other);

    // The actions of the player's action bar, in the order of their buttons.
    const std::vector<const Action*>& CurrentActiveActions() const { return _currentActiveActions; }
    const Action* GetAction(std::string_view actionKey) const;  // null for one that there is not

    void OnCreate() override;
    void OnDestroy() override;

private:
    using TimerPtr = TimerData::TimerPtr;
    struct ActionReservedTimer;

    void ListenToServer();
    template <class T>
    void HandleNotifyAtServerTime(const T& message, void (CombatSystem::*handler)(const T&));
    void OnMainSceneLoaded();
    void HandleCharacterAppeared(CharacterBehavior& character);
    void SetCombatState(State state);
    void OnEnterCombatMode();
    void OnExitCombatMode();
    void SetActionText(bool isBegin) const;

    void OnServerSideBattleBegin(const Messages::BattleBegun& message);
    void OnServerSideBattleEnd(const Messages::BattleEnded& message);
    void OnServerSideBattleLeaving(const Messages::BattleLeaving& message);
    void OnBattleTargetChanged(const Messages::TargetChanged& message);
    void OnBattleTargetChangedNoDelay(const Messages::TargetChanged& message);
    void OnWaitForAttack(const Messages::WaitForAttack& message);
    void OnRunawayTimerStarted(const Messages::RunawayTimerStarted& message);
    void OnRunawaySucceeded(const Messages::RunawaySucceeded& message);
    void OnPolicyChanged(const Messages::PolicyChanged& message);
    void OnAttackAlert(const Messages::AttackAlerted& message);
    void OnVehicleProjectileFired(const Messages::VehicleProjectileFired& message);
    void OnTensionChanged(const Messages::TensionChanged& message);
    void OnBattleScenario(const Messages::BattleScenario& message);

    void InitActionSet();
    void RequestActions();
    void UpdateActiveActions();
    void OnReceiveActionListMsg(const Messages::Actions& message);
    void OnReciveActiveActionUpdate(const Messages::ActivatedActions& message);
    void OnActionReservedNoDelay(const Messages::ActionReserved& message);
    void OnReactiveActionStandby(const Messages::ReactiveActionStandby& message);
    void OnActiveActionUsed(const Messages::ActiveActionUsed& message);
    void OnActiveActionCanceled(const Messages::ActiveActionCanceled& message);
    void OnReactiveActionactivated(const Messages::ReactiveActionActivated& message);
    void OnAttackCoolTimeUpdated(const Messages::AttackCoolTimeUpdated& message);
    void OnActionBegun(const Messages::ActionBegun& message);

    // Times of these are server times.
    void CreateOrUpdateTimer(double since, double until, const std::string& actionKey);
    void ShowGuard(const TimerPtr& timer, const Action& action);
    void StopAllActionTimers();
    void StopAllActionTimers(float delay);
    void StopActionTimer(std::string_view subject);
    TimerPtr GetActionTimer(std::string_view subject) const;

    bool _combatMode = false;
    State _combatState = State::None;
    engine::Ref<SceneObject> _lastAimTarget;  // when the last battle began
    engine::Ref<::DamageRecorder> _damageRecorder;
    engine::Ref<InjuryEffectEmitter> _injuryEffectEmitter;
    std::string _currentPolicy;

    std::map<std::string, Action, std::less<>> _actionSet;
    std::vector<const Action*> _currentActiveActions;
    std::vector<Messages::ActionStatus> _actionStatus;
    std::vector<TimerPtr> _actionTimers;
    std::shared_ptr<ActionReservedTimer> _actionReservedTimer;  // null while nothing is reserved
    engine::Ref<ActionProgressGauge> _guardGauge;               // lies in a pool once it has ended
    TimerPtr _guardTimer;
};
