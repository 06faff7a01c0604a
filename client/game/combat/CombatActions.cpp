// The actions of the own player: which he has, how they stand, and the one that he has reserved.
#include <algorithm>

#include "combat/ActionBar.h"
#include "combat/ActionProgressGauge.h"
#include "combat/ColosseumTimers.h"
#include "combat/CombatSystem.h"
#include "core/Enums.h"
#include "core/Session.h"
#include "core/Times.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "gamedata/Actions.h"
#include "messages/entities/CombatActions.h"
#include "net/Connections.h"
#include "player/PlayerController.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"

using engine::Concat;
using Logic::Combat::EfxType;
using Shared::Battle::ActionGroup;
using Shared::Battle::ActionState;
using TimerData::InterruptCondition;
using TimerData::Timer;

namespace Logic::Combat {

REFLECT_ENUM(EfxType, Invalid, Attack, Defense, Util)

Action::Action(std::string id, const Yaml::ActionSet& row)
    : Id(std::move(id)),
      ActionGroup(row.ActionGroup),
      Name(row.Name),
      Icon(row.Icon),
      Description(row.Description),
      Conditions(row.Conditions),
      EfxType(Utils::Extensions::ToEnum(row.EfxType, EfxType::Invalid)) {}

// Touches only what the server tells; the entries from the table stay as they are.
void Action::InitDynamicValue() {
    IsLearned = false;
    RequiredStamina = 0;
    State = ActionState::NotLearned;
    Since = Until = -1;
}
}

// The action that the player has reserved, until it is done.
struct CombatSystem::ActionReservedTimer : Timer {
    // Set for actions of the Guard group, whose end later updates leave alone.
    bool IsDefensiveAction = false;

    // The beginning stays and the end moves: a timer from 10 to 12 set to 15 runs from 10 to 15.
    void EndAt(float until) { Set(EntityId(), Subject(), Since(), until, InterruptCondition::Dead); }
};

namespace {
float GameTimeOf(double serverTime) {  // at which that moment of the battle is shown
    return Timer::Now() + Connections::Frontend().SecondsUntil(serverTime);
}
}

// --- Which there are

// The table is made anew when the player changes his language. What the server had told of it goes with the old one.
void CombatSystem::InitActionSet() {
    // This list points into _actionSet, so it must not outlive the entries cleared below.
    _currentActiveActions.clear();
    _actionSet.clear();
    if (const auto& rows = Yaml::ActionSetYaml::Instance())
        for (const auto& [key, row] : *rows)
            _actionSet.emplace(key, Action(key, row));
    // The new entries count as not learned until the reply to this arrives.
    if (Session::IsReady())
        RequestActions();
}

void CombatSystem::RequestActions() {
    Connections::Frontend().Send(Messages::GetActions{});
}

// Null for an unknown key. The pointer holds until InitActionSet makes the table anew.
const CombatSystem::Action* CombatSystem::GetAction(std::string_view actionKey) const {
    const auto found = _actionSet.find(actionKey);
    return found == _actionSet.end() ? nullptr : &found->second;
}

void CombatSystem::OnReceiveActionListMsg(const Messages::Actions& message) {
    // The message replaces the whole list, so an action it doesn't name ends up not learned.
    for (auto& [key, action] : _actionSet)
        action.InitDynamicValue();
    _currentActiveActions.clear();
    for (const auto& [key, availability] : message.ActionSetAvailabilities) {
        const auto known = _actionSet.find(key);
        // Keys that the local table lacks are passed over.
        if (known == _actionSet.end())
            continue;
        known->second.IsLearned = availability.Available;
        known->second.RequiredStamina = availability.Stamina;
        _currentActiveActions.push_back(&known->second);
    }
    // The reset above wiped the states too, so the statuses received last are applied again.
    UpdateActiveActions();
}

void CombatSystem::OnReciveActiveActionUpdate(const Messages::ActivatedActions& message) {
    // Kept beyond this call, because OnReceiveActionListMsg needs them again after its reset.
    _actionStatus = message.Actions;
    UpdateActiveActions();
}

void CombatSystem::UpdateActiveActions() {
    // A status with an invalid state or an unknown id is logged and skipped, and the rest still
    // count. Actions without a status keep the state they have.
    for (const Messages::ActionStatus& status : _actionStatus) {
        const auto known = _actionSet.find(status.Id);
        if (status.State == ActionState::Invalid) {
            engine::Log::Error(Concat("Invalid Action State : ", Utils::Enums<ActionState>::NameOf(status.State)));
        } else if (known == _actionSet.end()) {
            engine::Log::Error(Concat("Invalid Action ID : ", status.Id));
        } else {
            known->second.State = status.State;
            known->second.Since = status.Since;
            known->second.Until = status.Until;
        }
    }
    ActiveActionsUpdated();
}

// --- The reserved one

void CombatSystem::OnActionReservedNoDelay(const Messages::ActionReserved& message) {
    const Action* action = GetAction(message.ActionSetId);
    if (!action)
        return engine::Log::Error(Concat("Invalid Action ID : ", message.ActionSetId));
    if (auto* bar = UIManager::FindScript<ActionBar>()) {
        // A reservation the bar already shows ends here, without a second effect or sound and
        // without touching the timer.
        if (bar->IsReserved(action->Id))
            return;
        // A guard isn't entered in the bar; its sign is the gauge from ShowGuard.
        if (action->ActionGroup != ActionGroup::Guard)
            bar->Reserve(action->Id);
    }
    // Without a known effect there is no particle, sound or timer, though the bar has taken the
    // reservation by now.
    const auto effect = Utils::Extensions::ToEnum(message.EfxType, EfxType::Invalid);
    if (effect == EfxType::Invalid)
        return;
    if (PlayerController::HasInstance())
        PlayerController::Instance()->ParticleEffect(effect == EfxType::Attack
                                                         ? "Particle/FX_SkillActivated_Common_01.prefab"
                                                         : "Particle/FX_SkillActivated_Common_02.prefab");
    SoundManager::PlayEvent("Action_SkillActivate_01");
    CreateOrUpdateTimer(message.EventAt, message.Until, message.ActionSetId);
}

void CombatSystem::CreateOrUpdateTimer(double since, double until, const std::string& actionKey) {
    const float end = Times::UnixTimeToFrameTime(until);
    // The same action, still running, keeps its timer. Reserved from 10 to 12 and announced again
    // until 14, it runs from 10 to 14; a guard keeps even its end.
    if (_actionReservedTimer && !_actionReservedTimer->IsStop() && _actionReservedTimer->Subject() == actionKey) {
        if (!_actionReservedTimer->IsDefensiveAction)
            _actionReservedTimer->EndAt(end);
        return;
    }
    // This must come before the new timer is stored, since it sets _actionReservedTimer to null.
    StopAllActionTimers();
    const auto timer = _actionReservedTimer = std::make_shared<ActionReservedTimer>();
    timer->Set(Session::PlayerId, actionKey, Times::UnixTimeToFrameTime(since), end, InterruptCondition::Dead);
    timer->Finished.Add(*this, [this](Timer& finished) {
        // A timer that has been replaced no longer matches, so its end can't stop its successor.
        if (&finished == _actionReservedTimer.get())
            StopAllActionTimers();
    });
    const Action* action = GetAction(actionKey);
    // The key may be unknown when it comes from OnReactiveActionStandby; then the timer runs
    // without a gauge.
    timer->IsDefensiveAction = action && action->ActionGroup == ActionGroup::Guard;
    if (timer->IsDefensiveAction)
        ShowGuard(timer, *action);
    _actionTimers.push_back(timer);
}

// One gauge shows the guard: that of the reservation may still fade when the guard begins.
void CombatSystem::ShowGuard(const TimerPtr& timer, const Action& action) {
    // The gauge is taken over only if it still plays and still holds the timer given to it here
    // last; otherwise a new one is asked for.
    const bool isStillShown = _guardGauge && _guardGauge->IsPlayRoutine() && _guardGauge->Timer() == _guardTimer;
    if (isStillShown) {
        TimerSystem::Instance().Register(timer);
        _guardGauge->Play(timer);
    } else {
        _guardGauge = TimerSystem::Play<ActionProgressGauge>(timer);
    }
    _guardTimer = timer;
    if (_guardGauge)
        _guardGauge->Set(action);
}

void CombatSystem::StopAllActionTimers() {
    // The reservation is dropped and the list emptied before any timer stops, so whatever a
    // listener starts meanwhile is left alone.
    _actionReservedTimer = nullptr;
    for (const TimerPtr& timer : std::exchange(_actionTimers, {}))
        timer->Stop();
}

// Unlike the overload without a delay, this keeps _actionReservedTimer, so its Finished handler
// still recognizes it when it ends later.
void CombatSystem::StopAllActionTimers(float delay) {
    for (const TimerPtr& timer : std::exchange(_actionTimers, {}))
        timer->Stop(delay);
}

void CombatSystem::StopActionTimer(std::string_view subject) {
    const auto isMeant = [&](const TimerPtr& timer) { return timer->Subject() == subject; };
    // Moves the matching timers behind the others without changing the order on either side: of A,
    // B, A, stopping A leaves B and stops the two A in turn.
    const auto left = std::stable_partition(_actionTimers.begin(), _actionTimers.end(), std::not_fn(isMeant));
    const std::vector<TimerPtr> stopped(left, _actionTimers.end());
    _actionTimers.erase(left, _actionTimers.end());
    for (const TimerPtr& timer : stopped)  // listeners may begin others
        timer->Stop();
}

// The first match if there are several, null if there is none.
CombatSystem::TimerPtr CombatSystem::GetActionTimer(std::string_view subject) const {
    const auto found =
        std::ranges::find_if(_actionTimers, [&](const auto& timer) { return timer->Subject() == subject; });
    return found == _actionTimers.end() ? nullptr : *found;
}

void CombatSystem::OnReactiveActionStandby(const Messages::ReactiveActionStandby& message) {
    // With no reservation left, CreateOrUpdateTimer can't prolong the old one: the standby gets
    // its own timer and beginning, even for the same action.
    StopAllActionTimers();
    CreateOrUpdateTimer(message.Since, message.Until, message.ActionSetId);
}

void CombatSystem::OnActiveActionUsed(const Messages::ActiveActionUsed& message) {
    if (const TimerPtr timer = GetActionTimer(message.ActionSetId))
        timer->Stop(GameTimeOf(message.UsedAt) - Timer::Now());
}

void CombatSystem::OnActiveActionCanceled(const Messages::ActiveActionCanceled& message) {
    // The timers aren't stopped but get the moment of the cancellation as their end. All in the
    // list are meant, whatever their action.
    for (const TimerPtr& timer : _actionTimers)
        timer->Set(timer->EntityId(), timer->Subject(), timer->Since(), GameTimeOf(message.CanceledAt),
                   InterruptCondition::Dead);
}

void CombatSystem::OnReactiveActionactivated(const Messages::ReactiveActionActivated& message) {
    // All timers end together when the reaction is shown, not when the message arrives.
    StopAllActionTimers(GameTimeOf(message.ActivatedAt) - Timer::Now());
}

void CombatSystem::OnAttackCoolTimeUpdated(const Messages::AttackCoolTimeUpdated& message) {
    // The bar takes the server's time as it is, while the timer below needs game time.
    if (auto* bar = UIManager::FindScript<ActionBar>())
        bar->UpdateAttackCoolTime(message.Until);
    // A reserved attack waits for the cool time, so its end moves along with it. A guard has an
    // end of its own.
    if (_actionReservedTimer && !_actionReservedTimer->IsDefensiveAction)
        _actionReservedTimer->EndAt(GameTimeOf(message.Until));
}

void CombatSystem::OnActionBegun(const Messages::ActionBegun& message) {
    // What was being waited for gives way to the action that has begun.
    ColosseumTimers::ClearAll();
    if (auto* bar = UIManager::FindScript<ActionBar>())
        bar->ReserveAutoAction(message.Until);
}
