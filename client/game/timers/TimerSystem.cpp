/*
 * Timers enter through Register, called by Play, and are taken out in OnFrame alone. Whatever else
 * ends one, be it a server message, an interruption or a new action of the same entity, only stops
 * it, and the next pass of OnFrame removes it and tells the listeners if it was the local player's
 * own. Movement, damage and death of the local player all lead to Interrupt.
 */
#include "timers/TimerSystem.h"

#include <algorithm>
#include <cmath>

#include "core/Session.h"
#include "core/Times.h"
#include "messages/world/Timer.h"
#include "net/Connections.h"
#include "player/EntityRef.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/movement/LocalMotionUpdater.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "timers/gauges/IconProgressGauge.h"

using L10N::T;
using TimerData::InterruptCondition;

namespace {
constexpr std::string_view Occupying = "occupy_cargo_warphole";

// Timers of others, and those without a subject, run and end as well but bring no subject signals.
bool IsOwn(const TimerData::Timer& timer) {
    return timer.EntityId() == Session::PlayerId && !timer.Subject().empty();
}
}

void TimerSystem::OnCreate() {
    Session::MainSceneLoaded.Add(*this, &TimerSystem::OnMainSceneLoaded);
    Connections::Frontend().On<Messages::StartTimer>(*this, &TimerSystem::OnStartTimer);
    Connections::Frontend().On<Messages::TimerEnded>(*this, [this](const Messages::TimerEnded& message) {
        if (const TimerPtr timer = FindTimer(message.EntityId, message.Subject))
            timer->Stop();
    });
}

void TimerSystem::OnFrame() {
    const float now = Timer::Now();
    const float before = std::exchange(_prevTime, now);
    // Listeners may register others meanwhile.
    for (const TimerPtr& timer : std::vector(_timers)) {
        // The start is told once, in the frame in which the clock passes it: with 9.98 before and
        // 10.02 now, a start at 10 is told. One that lies further back brings no start signal.
        if (!timer->IsStop() && before < timer->Since() && timer->Since() <= now && IsOwn(*timer))
            StartSubjectProgress(timer->Subject());
        // This comes before the check below, so a timer that falls due is stopped, removed and
        // told in the same frame.
        if (!timer->IsStop() && timer->IsDue())
            timer->Stop();
        if (!timer->IsStop())
            continue;
        // It leaves the list before the signal below: a listener that registers the same timer
        // again would otherwise be turned away as a duplicate.
        std::erase(_timers, timer);
        if (!IsOwn(*timer))
            continue;
        if (auto* motions = PlayerController::MotionUpdater();
            motions && timer->Subject() == Occupying && !timer->IsInterrupt())
            motions->Motion("Occupy_Success");
        FinishedSubjectProgress(timer->Subject(), timer->IsInterrupt());
    }
}

// Only timers with a subject displace each other, and only within one entity; one without a
// subject runs beside them. The displaced are stopped here, which may call their Finished
// listeners before the new timer is in the list.
void TimerSystem::Register(const TimerPtr& timer) {
    if (std::ranges::count(_timers, timer))
        return;
    if (!timer->Subject().empty())
        for (const TimerPtr& other : std::vector(_timers))
            if (other->EntityId() == timer->EntityId() && !other->Subject().empty())
                other->Stop();
    _timers.push_back(timer);
}

TimerSystem::TimerPtr TimerSystem::FindTimer(std::string_view entityId, std::string_view subject) const {
    // Timers made from a duration alone have neither id nor subject; a search for two empty
    // strings would find one of these at random.
    if (entityId.empty() && subject.empty())
        return nullptr;
    const auto found = std::ranges::find_if(
        _timers, [&](const TimerPtr& timer) { return timer->EntityId() == entityId && timer->Subject() == subject; });
    return found == _timers.end() ? nullptr : *found;
}

bool TimerSystem::HasTimerExceptPostProcess() const {
    return std::ranges::any_of(_timers, [](const TimerPtr& timer) {
        // Unlike IsOwn this also counts the player's timers without a subject, and a stopped one
        // counts until OnFrame has removed it.
        return timer->EntityId() == Session::PlayerId && timer->Subject() != "postprocess";
    });
}

void TimerSystem::Interrupt(InterruptCondition condition) {
    for (const TimerPtr& timer : std::vector(_timers))
        if (timer->EntityId() == Session::PlayerId && timer->EndsWith(condition))
            timer->Stop();
}

void TimerSystem::OnMainSceneLoaded() {
    if (PlayerBehavior::LocalPlayer)
        Follow(*PlayerBehavior::LocalPlayer);
    if (PlayerManager::HasInstance())
        PlayerManager::Instance()->PlayerAppeared.Add(*this, [this](PlayerBehavior& player) {
            if (player.IsLocalPlayer())
                Follow(player);
        });
    if (PlayerController::HasInstance())
        PlayerController::Instance()->MoveStarted.Add(*this, [this] { Interrupt(InterruptCondition::MoveStart); });
}

// A new body takes over who listened to the old one.
void TimerSystem::Follow(PlayerBehavior& player) {
    // Removing first keeps a single listener when the same body is followed twice, once on loading
    // the scene and once on appearing.
    player.DamageTaken.Remove(*this);
    player.DamageTaken.Add(*this, [this](auto&&...) { Interrupt(InterruptCondition::TakeDamage); });
    player.Died.Remove(*this);
    player.Died.Add(*this, [this](PlayerBehavior&) { Interrupt(InterruptCondition::Dead); });
}

void TimerSystem::OnStartTimer(const Messages::StartTimer& message) {
    engine::SceneObject* doer = FindEntity(message.EntityId);
    // For somebody who is not found here nothing is registered.
    if (!doer)
        return;
    // With Time 10, AdditionalTime 2 and Current 3 the whole is 12 and the gauge begins at 0.25. A
    // total of zero begins at 0 instead of dividing by it.
    const float total = message.Time + message.AdditionalTime;
    auto* gauge = Play<IconProgressGauge>(std::make_shared<Timer>(
        message.EntityId, message.Subject, total, total > 0 ? message.Current / total : 0, InterruptCondition::All));
    if (gauge) {
        gauge->SetIcon(message.Subject == Occupying ? "act_occupy_warphole" : "icon_question");
        gauge->SetTarget(doer);
    }
    if (auto* motions = PlayerController::MotionUpdater();
        motions && message.Subject == Occupying && message.EntityId == Session::PlayerId)
        motions->Motion("Occupy_Try", {.Time = total, .ForceTransition = true});
}

std::string TimerSystem::Timeago(double time) {
    constexpr double Minute = 60;
    // Cut to whole seconds: 59.9 is still "just now", and 60 is the first to be written as a span.
    // A time slightly ahead of the server's gives a negative number and counts as "just now" too.
    const double passed = std::trunc(Times::ServerTime() - time);
    if (passed < Minute)
        return std::string(T::_("방금"));
    return T::_("{0} 전", L10N::TimedeltaFormatter::FormatTimedelta(passed, 2, "min"));
}
