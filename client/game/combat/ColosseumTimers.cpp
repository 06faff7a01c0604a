/*
 * Keeps one timer for each request key, first with a guessed length and then with the time the
 * server names. Start stops the earlier timers before it stores the new one; a reply or a later
 * update sets its end through RunUntil.
 */
#include "combat/ColosseumTimers.h"

#include "messages/entities/Colosseum.h"
#include "net/Connections.h"

using TimerData::InterruptCondition;
using TimerData::Timer;
using TimerData::TimerPtr;

namespace {
void RunUntil(Timer& timer, double serverTime) {
    const float wait = Connections::Frontend().SecondsUntil(serverTime);
    // The span begins anew: with the event 5 s away it runs from now to now + 5, whatever had
    // passed of the guess.
    timer.Set(timer.EntityId(), timer.Subject(), Timer::Now(), Timer::Now() + wait, InterruptCondition::Dead);
}
}

TimerPtr ColosseumTimers::Start(const std::string& requestKey, const R7Network::ReplyMessageHandlerRegistrar& request,
                                std::function<void()> onReply) {
    constexpr float Guess = 9;  // seconds
    if (!request)
        return nullptr;
    ClearAll();
    const auto timer = std::make_shared<Timer>(Guess, InterruptCondition::Dead);
    _timers[requestKey] = timer;
    // The handler shares ownership, so the timer outlives its replacement in the map.
    request.On<Messages::ColosseumReply>([timer, onReply](const Messages::ColosseumReply& reply) {
        RunUntil(*timer, reply.ScheduledAt);
        if (onReply)
            onReply();
    });
    return timer;
}

void ColosseumTimers::ClearAll() {
    for (const auto& [key, timer] : _timers)
        timer->Stop();
}

void ColosseumTimers::OnReplyUpdated(const Messages::ColosseumReplyUpdated& message) {
    if (const auto known = _timers.find(message.RequestKey); known != _timers.end())
        RunUntil(*known->second, message.ScheduledAt);
}
