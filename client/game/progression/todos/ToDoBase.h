#pragma once

#include <string>

#include "engine/events/Signal.h"

// One thing that the player is asked to do. Kinds of it watch the game while they stand on the to-do list.
class ToDoBase {
public:
    virtual ~ToDoBase() = default;

    engine::Signal<> Completed;  // once

    std::string Key;
    int TargetProgress = 0;  // 0 for one that is not counted
    int CurrentProgress = 0;
    bool IsCompleted = false;
    std::string LocalText;  // the line in the list, translated
    std::string Tooltip;

    virtual void OnAddItem() {}                 // it has come onto the list
    virtual void OnRemoveItem() {}              // and leaves it
    virtual void Process() {}                   // in every frame until it is completed
    virtual bool OnClicked() { return false; }  // true when the tap has been dealt with

    // These tell the to-do list.
    void CallComplete();
    void CallProgressChange(int progress);  // completes it as soon as the target is reached
};

// One that somebody else completes.
class ManualToDo : public ToDoBase {};
