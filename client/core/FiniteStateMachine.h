#pragma once

#include <functional>
#include <map>
#include <utility>
#include <vector>

#include "core/CoroutineBinder.h"

namespace Utils::DesignPattern {

// Moves a component through the members of an enumeration. Each state has a routine for entering and one for leaving
// it; handlers may hang on the way from one state to another. Any state may follow any other.
template <class TS>
class FiniteStateMachine {
public:
    using RoutineFactory = std::function<engine::Routine(FiniteStateMachine&)>;
    using TransitionHandler = std::function<void()>;

    FiniteStateMachine(TS initial, engine::Component& owner) : CurState(initial), _coroutiner(owner) {}

    TS CurState;
    TS PrevState{};

    // A state without a routine waits one frame there.
    void InitState(TS state, RoutineFactory enter, RoutineFactory exit) {
        _states[state] = {std::move(enter), std::move(exit)};
    }

    void MakeTransitionEvent(TS from, TS to, TransitionHandler handler) {
        _transitions[{from, to}].push_back(std::move(handler));
    }
    void MakeBidirectionalTransitionEvent(TS a, TS b, const TransitionHandler& handler) {
        MakeTransitionEvent(a, b, handler);
        MakeTransitionEvent(b, a, handler);
    }
    void MakeOmmidirectionalTransitionEvent(TS to, TransitionHandler handler) {
        _arrivals[to].push_back(std::move(handler));
    }

    void Run() {
        _isRunning = true;
        Enter();
    }
    void To(TS next) {
        if (next != CurState)
            Transition(next);
        else if (!_isRunning)
            Run();
    }
    void Back() {
        if (!_isRunning)
            Run();
        Transition(PrevState);
    }

private:
    struct State {
        RoutineFactory Enter;
        RoutineFactory Exit;
    };

    static engine::Routine DoNothingOnState() { co_await engine::NextFrame(); }
    engine::Routine Make(const RoutineFactory& factory) { return factory ? factory(*this) : DoNothingOnState(); }

    void Enter() { _routine.Start(_coroutiner, Make(_states[CurState].Enter)); }

    // Handlers may add others for the same way; those run, too.
    static void RunAll(const std::vector<TransitionHandler>& handlers) {
        for (std::size_t i = 0; i < handlers.size(); ++i) {
            const TransitionHandler handler = handlers[i];
            handler();
        }
    }

    void Transition(TS to) {
        PrevState = std::exchange(CurState, to);
        const TS from = PrevState;
        RunAll(_transitions[{from, to}]);
        RunAll(_arrivals[to]);
        _coroutiner.StartRoutine(Make(_states[from].Exit));
        Enter();
    }

    engine::Component& _coroutiner;
    std::map<TS, State> _states;
    std::map<std::pair<TS, TS>, std::vector<TransitionHandler>> _transitions;
    std::map<TS, std::vector<TransitionHandler>> _arrivals;  // from any state
    CoroutineBinder _routine;
    bool _isRunning = false;
};
}
