#pragma once

#include "core/Listener.h"
#include "progression/todos/ToDoBase.h"

// A to-do that hears of what happens in the game while it stands on the list.
class ListeningToDo : public ToDoBase {
public:
    void OnRemoveItem() override { Events.Stop(); }

protected:
    Listener Events;
};
