#pragma once

// Timed routines: work that goes on over many frames, written from top to bottom.
//
//   Routine PetAI::Chase() {
//       while (!IsInterrupted()) {
//           co_await Play("run");     // another routine, run inside this one
//           co_await Seconds(0.5f);   // game time; also NextFrame(), EndOfFrame(), Until(predicate)
//       }
//   }
//   RoutineHandle chase = StartRoutine(Chase());
//
// Make them from member functions and take arguments by value: a lambda's captures die before the coroutine does.

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>

#include "engine/routines/RoutineHandle.h"

namespace engine {

struct RoutinePromise;

class [[nodiscard]] Routine {
public:
    using promise_type = RoutinePromise;
    using Handle = std::coroutine_handle<RoutinePromise>;

    Routine() = default;
    explicit Routine(Handle handle) : _handle(handle) {}
    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine() {
        if (_handle)
            _handle.destroy();
    }

    Handle Body() const { return _handle; }

private:
    Handle _handle;
};

// What a routine waits for.
struct Wait {
    enum class Kind { NextFrame, Seconds, Until, EndOfFrame, Other };
    Wait::Kind For = Kind::NextFrame;
    float Duration = 0;
    std::function<bool()> IsOver = {};
    RoutineHandle Routine = {};
};

inline Wait NextFrame() {
    return {};
}
inline Wait EndOfFrame() {
    return {.For = Wait::Kind::EndOfFrame};
}
inline Wait Seconds(float duration) {
    return {.For = Wait::Kind::Seconds, .Duration = duration};
}
inline Wait Until(std::function<bool()> isOver) {
    return {.For = Wait::Kind::Until, .IsOver = std::move(isOver)};
}

struct RoutinePromise {
    RoutineState* State = nullptr;
    std::coroutine_handle<RoutinePromise> Outer;  // the routine that runs this one inside itself
    std::exception_ptr Error;

    Routine get_return_object() { return Routine(Routine::Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { Error = std::current_exception(); }

    struct BackToOuter {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Routine::Handle ended) noexcept;
        void await_resume() noexcept {}
    };
    BackToOuter final_suspend() noexcept { return {}; }

    struct Waiting {
        RoutineState& State;
        bool await_ready() { return false; }
        void await_suspend(std::coroutine_handle<>) {}
        void await_resume();
    };
    Waiting await_transform(Wait wait);
    Waiting await_transform(const RoutineHandle& routine);

    struct Inside {
        Routine Inner;
        bool await_ready() { return !Inner.Body(); }
        std::coroutine_handle<> await_suspend(Routine::Handle outer);
        void await_resume();
    };
    Inside await_transform(Routine&& inner) { return {std::move(inner)}; }
};
}
