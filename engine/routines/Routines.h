#pragma once

#include <memory>
#include <vector>

#include "engine/routines/Routine.h"

namespace engine {

class Component;

struct RoutineState {
    Component* Owner = nullptr;
    Routine Body;
    Routine::Handle Innermost;
    Wait Current;
    int WaitingSince = 0;        // frame
    float WaitingSinceTime = 0;  // game time
    bool IsResumed = false;      // it is on the stack now
    bool IsStopped = false;
    bool IsAwaited = false;  // another routine takes its exception
    std::exception_ptr Error;
    std::exception_ptr WaitError;  // of the condition that it waits for

    bool IsOver() const { return !Body.Body(); }
};

// All started routines, in the order of their start.
class Routines {
public:
    RoutineHandle Start(Component& owner, Routine routine);
    void Stop(RoutineState& routine);
    void StopAll(const Component& owner);

    void RunDue();  // those whose frame, time or condition has come
    void RunEndOfFrame();

private:
    void Resume(const std::shared_ptr<RoutineState>& routine);
    void DropEnded();

    std::vector<std::shared_ptr<RoutineState>> _all;
    bool _hasEnded = false;
};
}
