/*
 * Runs coroutines piece by piece over many frames. Start resumes a new one at once; when it awaits
 * a wait, await_transform notes in its RoutineState what it waits for, and control falls back to
 * Resume. RunDue, or RunEndOfFrame for waits of that kind, later resumes the innermost coroutine.
 * Routines run inside another share its state and pass control directly between them. Ended ones
 * stay listed with an empty Body until DropEnded.
 */
#include "engine/routines/Routines.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/objects/Component.h"

namespace engine {

bool RoutineHandle::IsRunning() const {
    return _state && !_state->IsOver() && !_state->IsStopped;
}

std::coroutine_handle<> RoutinePromise::BackToOuter::await_suspend(Routine::Handle ended) noexcept {
    RoutinePromise& promise = ended.promise();
    // The outermost body has nobody to go back to: the noop handle returns control to the resume()
    // call in Resume.
    if (!promise.Outer)
        return std::noop_coroutine();
    promise.State->Innermost = promise.Outer;
    return promise.Outer;
}

std::coroutine_handle<> RoutinePromise::Inside::await_suspend(Routine::Handle outer) {
    RoutinePromise& inner = Inner.Body().promise();
    // The inner routine gets the same state, so its waits are those of the whole chain, and it
    // begins without losing a frame.
    inner.State = outer.promise().State;
    inner.Outer = outer;
    inner.State->Innermost = Inner.Body();
    return Inner.Body();
}

void RoutinePromise::Inside::await_resume() {
    // An exception climbs one level at a time: each outer routine can catch it where it awaited
    // the inner one.
    if (Inner.Body() && Inner.Body().promise().Error)
        std::rethrow_exception(Inner.Body().promise().Error);
}

RoutinePromise::Waiting RoutinePromise::await_transform(Wait wait) {
    State->Current = std::move(wait);
    State->WaitingSince = Time::Frame;
    State->WaitingSinceTime = Time::Now;
    return {*State};
}

RoutinePromise::Waiting RoutinePromise::await_transform(const RoutineHandle& routine) {
    // Marked before the wait begins, so that Resume leaves a later exception to the awaiting
    // routine and does not log it.
    if (routine._state)
        routine._state->IsAwaited = true;
    return await_transform(Wait{.For = Wait::Kind::Other, .Routine = routine});
}

void RoutinePromise::Waiting::await_resume() {
    // Taken out first, so the state lets go of the condition and the awaited handle even when an
    // exception is thrown below.
    const Wait ended = std::exchange(State.Current, {});
    if (const auto error = std::exchange(State.WaitError, nullptr))
        std::rethrow_exception(error);
    if (ended.Routine && ended.Routine._state->Error)
        std::rethrow_exception(ended.Routine._state->Error);
}

RoutineHandle Routines::Start(Component& owner, Routine routine) {
    if (!routine.Body())
        return {};
    auto state = std::make_shared<RoutineState>();
    state->Owner = &owner;
    state->Innermost = routine.Body();
    state->Body = std::move(routine);
    state->Innermost.promise().State = state.get();
    // Listed before its first run, so that StopAll finds it even if that run calls it.
    _all.push_back(state);
    Resume(state);
    return RoutineHandle(std::move(state));
}

void Routines::Resume(const std::shared_ptr<RoutineState>& routine) {
    RoutineState& state = *routine;
    // Tells Stop that the coroutine is on the stack and must not be destroyed yet; it is then
    // ended below, once it suspends.
    state.IsResumed = true;
    state.Innermost.resume();
    state.IsResumed = false;

    const Routine::Handle body = state.Body.Body();
    if (!body.done() && !state.IsStopped)
        return;
    state.Error = body.promise().Error;
    // Body is emptied before the coroutine is destroyed, so the routine already counts as over
    // while its locals are destructed.
    const Routine ended = std::exchange(state.Body, Routine());
    _hasEnded = true;
    if (state.Error && !state.IsAwaited) {
        try {
            std::rethrow_exception(state.Error);
        } catch (...) {
            Log::CurrentException("A timed routine ended");
        }
    }
}

void Routines::Stop(RoutineState& routine) {
    if (routine.IsOver())
        return;
    routine.IsStopped = true;
    if (!routine.IsResumed) {
        const Routine ended = std::exchange(routine.Body, Routine());
        _hasEnded = true;
    }
}

void Routines::StopAll(const Component& owner) {
    // The copy also keeps each state alive during the loop.
    const auto all = _all;  // ending a routine may start or stop others
    for (const auto& routine : all)
        if (routine->Owner == &owner)
            Stop(*routine);
}

// A condition that throws ends the wait: the routine hears of it where it waits.
static bool IsConditionMet(RoutineState& routine) {
    try {
        return routine.Current.IsOver();
    } catch (...) {
        routine.WaitError = std::current_exception();
        return true;
    }
}

void Routines::RunDue() {
    // Goes by index up to the old count: routines started meanwhile may move the vector's storage,
    // and they wait for the next call.
    for (std::size_t i = 0, count = _all.size(); i < count; ++i) {
        RoutineState& state = *_all[i];
        if (state.IsOver() || state.WaitingSince == Time::Frame)
            continue;
        bool isDue = false;
        switch (state.Current.For) {
            case Wait::Kind::NextFrame:
                isDue = true;
                break;
            case Wait::Kind::Seconds:
                // Game time must have moved on, so even Seconds(0) waits while it stands still. A
                // wait of 0.5 begun at 10.0 is due from 10.5.
                isDue =
                    Time::Now > state.WaitingSinceTime && Time::Now >= state.WaitingSinceTime + state.Current.Duration;
                break;
            case Wait::Kind::Until:
                isDue = IsConditionMet(state);
                break;
            case Wait::Kind::Other:
                // A stopped routine or an empty handle is not running either, so waiting for one
                // ends too.
                isDue = !state.Current.Routine.IsRunning();
                break;
            case Wait::Kind::EndOfFrame:
                break;
        }
        if (isDue)
            Resume(std::shared_ptr<RoutineState>(_all[i]));
    }
    DropEnded();
}

void Routines::RunEndOfFrame() {
    // Gathered beforehand, so a routine that waits for the end of the frame again is not resumed
    // twice in one call.
    std::vector<std::shared_ptr<RoutineState>> waiting;
    for (const auto& routine : _all)
        if (!routine->IsOver() && routine->Current.For == Wait::Kind::EndOfFrame)
            waiting.push_back(routine);
    // One resumed earlier in this loop may have stopped a later one.
    for (const auto& routine : waiting)
        if (!routine->IsOver())
            Resume(routine);
    DropEnded();
}

void Routines::DropEnded() {
    if (std::exchange(_hasEnded, false))
        std::erase_if(_all, [](const auto& routine) { return routine->IsOver(); });
}
}
