#pragma once

#include "progression/todos/ToDoBase.h"

// A quest on the to-do list. A tap on it opens the quests of its category.
class QuestTodo : public ToDoBase {
public:
    QuestTodo(const std::string& id, int current, int goal);

    bool OnClicked() override;
};
