#pragma once

#include <functional>
#include <map>

#include <glm/geometric.hpp>

#include "core/Maths.h"
#include "engine/log/Log.h"
#include "engine/objects/Component.h"
#include "engine/objects/SceneObject.h"
#include "engine/routines/Routine.h"

// Base of creatures that decide for themselves. In each state a routine goes on, again and again, until another state
// begins: it finds out by IsInterrupted(), and ends.
//
//   void PetAI::DefineStates() {
//       AddState(State::Chase, {.Doing = [this] { return ChaseDoing(); }});
//   }
//   pet.SetCurState(PetAI::State::Chase);
//
// T lists the states; `Invalid` is the one before the first.
template <class T>
class StateBasedAI : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    struct StateElem {
        std::function<void()> Entered = {};
        std::function<engine::Routine()> Doing = {};
        std::function<void()> Exited = {};
    };

    T CurState() const { return _curState; }
    T PrevState() const { return _prevState; }
    void SetCurState(T state) { TransitionTo(state, false); }

    // At once, also into the state that is there already. Out of a terminal state only by `force`.
    void TransitionTo(T nextState, bool force) {
        if (!force && IsAIEnded())
            return;
        const bool isHeld = !force && IsTerminalState(_curState);
        _interrupted = !isHeld;
        if (isHeld)
            return;
        _prevState = std::exchange(_curState, nextState);
        Call(_prevState, &StateElem::Exited);
        Call(nextState, &StateElem::Entered);
    }
    bool IsInterrupted() const { return _interrupted; }

    // Whom it belongs to or follows; he may go.
    engine::SceneObject* Master() const { return _master; }
    void SetMaster(engine::SceneObject* master) { _master = master; }
    Vec3 MasterPos() const {  // the last one known
        if (_master)
            _lastMasterPos = _master->Place().Position();
        return _lastMasterPos;
    }
    float DistanceToMaster() const { return glm::distance(MasterPos(), Place().Position()); }
    Vec3 GetRandomMasterSurroundingPos(float radius) const {
        return Utils::Maths::GetRandomSurroundingPos(MasterPos(), radius);
    }
    Vec3 CalcMasterNearestPos(float distance) const {
        const Vec3 master = MasterPos();
        return Utils::Maths::Make2D(master + Utils::Maths::Normalized(Place().Position() - master) * distance);
    }

    void OnCreate() override {
        DefineStates();
        OnAwake();
    }
    void OnFirstFrame() override { StartRoutine(Live()); }

protected:
    void AddState(T state, StateElem elem) {
        if (!elem.Doing || !_states.emplace(state, std::move(elem)).second)
            engine::Log::Error("A state of a creature is defined twice, or does nothing");
    }

    virtual void DefineStates() = 0;
    virtual void OnAwake() {}
    virtual engine::Routine OnStart() { return {}; }  // before the first state
    virtual engine::Routine OnBeforeDoingState() { return {}; }
    virtual engine::Routine OnAfterDoingState() { return {}; }
    virtual bool IsAIEnded() const { return false; }  // for good
    virtual bool IsTerminalState(T) const { return false; }

private:
    void Call(T state, std::function<void()> StateElem::*handler) {
        if (const auto found = _states.find(state); found != _states.end() && found->second.*handler)
            (found->second.*handler)();
    }

    engine::Routine Live() {
        co_await OnStart();
        while (!IsAIEnded()) {
            _interrupted = false;
            co_await OnBeforeDoingState();
            if (const auto found = _states.find(_curState); found != _states.end())
                co_await found->second.Doing();
            co_await OnAfterDoingState();
            co_await engine::NextFrame();
        }
    }

    std::map<T, StateElem> _states;
    T _curState = T::Invalid;
    T _prevState = T::Invalid;
    bool _interrupted = false;
    engine::Ref<engine::SceneObject> _master;
    mutable Vec3 _lastMasterPos{0};
};
