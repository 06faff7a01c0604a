#pragma once

#include "engine/objects/Component.h"
#include "engine/routines/Routine.h"

// A place for one timed routine: a new one ends the one before.
class CoroutineBinder {
public:
    engine::RoutineHandle Start(engine::Component& owner, engine::Routine routine) {
        Stop();
        const int turn = ++_turn;
        engine::RoutineHandle started = owner.StartRoutine(std::move(routine));
        // Its first step may have filled the place anew: then that one stays, and this one ends.
        if (turn == _turn)
            _routine = started;
        else
            engine::Component::StopRoutine(started);
        return started;
    }
    void Stop() {
        ++_turn;
        engine::Component::StopRoutine(std::exchange(_routine, {}));
    }
    bool IsRunning() const { return _routine.IsRunning(); }

private:
    engine::RoutineHandle _routine;
    int _turn = 0;
};
