/*
 * Records the progress and completion of one step and reports each change to the to-do list.
 */
#include "progression/todos/ToDoBase.h"

#include <algorithm>

#include "progression/ToDoListSystem.h"

void ToDoBase::CallComplete() {
    if (IsCompleted)
        return;
    // Set before the signals, so a handler that calls back in returns at once and Completed is
    // raised once.
    IsCompleted = true;
    ToDoListSystem::Instance().SetUpdated(*this, false);
    Completed();
}

void ToDoBase::CallProgressChange(int progress) {
    if (IsCompleted)
        return;
    // An uncounted step has target 0 and completes at progress 1, with CurrentProgress left alone.
    // With target 5, a progress of 7 is stored as 5 and completes the step.
    const int target = std::max(TargetProgress, 1);
    if (TargetProgress >= 1 && std::min(progress, target) != CurrentProgress) {
        CurrentProgress = std::min(progress, target);
        ToDoListSystem::Instance().SetUpdated(*this, false);
    }
    if (progress >= target)
        CallComplete();
}
