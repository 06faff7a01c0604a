/*
 * Shares the state of a started routine with the scheduler that runs it, so a kept handle can
 * still tell how it ended.
 */
#pragma once

#include <memory>

namespace engine {

struct RoutineState;

// One started routine; empty when it could not start.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<RoutineState> state) : _state(std::move(state)) {}

    bool IsRunning() const;
    // Stays true after the routine has ended; IsRunning tells that.
    explicit operator bool() const { return _state != nullptr; }
    friend bool operator==(const RoutineHandle&, const RoutineHandle&) = default;

private:
    friend class Component;
    friend class Routines;
    friend struct RoutinePromise;
    std::shared_ptr<RoutineState> _state;
};
}
