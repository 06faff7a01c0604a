#pragma once

#include <functional>
#include <map>
#include <optional>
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
        _transitions.push_back({from, to, std::move(handler)});
    }
    void MakeBidirectionalTransitionEvent(TS a, TS b, const TransitionHandler& handler) {
        MakeTransitionEvent(a, b, handler);
        MakeTransitionEvent(b, a, handler);
    }
    void MakeOmmidirectionalTransitionEvent(TS to, TransitionHandler handler) {
        _transitions.push_back({std::nullopt, to, std::move(handler)});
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
    struct StateTransition {
        std::optional<TS> From;  // none for any
        TS To;
        TransitionHandler Handler;
    };

    static engine::Routine DoNothingOnState() { co_await engine::NextFrame(); }
    engine::Routine Make(const RoutineFactory& factory) { return factory ? factory(*this) : DoNothingOnState(); }

    void Enter() { _routine.Start(_coroutiner, Make(_states[CurState].Enter)); }

    void Transition(TS to) {
        PrevState = std::exchange(CurState, to);
        const TS from = PrevState;
        for (std::size_t i = 0; i < _transitions.size(); ++i) {  // handlers may add others; those run, too
            const StateTransition& way = _transitions[i];
            if (way.To == to && (!way.From || way.From == from))
                TransitionHandler(way.Handler)();
        }
        _coroutiner.StartRoutine(Make(_states[from].Exit));
        Enter();
    }

    engine::Component& _coroutiner;
    std::map<TS, State> _states;
    std::vector<StateTransition> _transitions;
    CoroutineBinder _routine;
    bool _isRunning = false;
};
}
