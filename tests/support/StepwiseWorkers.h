#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/threads/Workers.h"

// Does each job at once, so that its result is there in the next frame, or when the test lets go of it.
class StepwiseWorkers : public engine::Workers {
public:
    void Run(std::function<void()> job) override {
        if (_isHeld)
            _held.push_back(std::move(job));
        else
            job();
    }

    void Hold() { _isHeld = true; }
    void Release() {
        _isHeld = false;
        for (const auto& job : std::exchange(_held, {}))
            job();
    }

private:
    bool _isHeld = false;
    std::vector<std::function<void()>> _held;
};
