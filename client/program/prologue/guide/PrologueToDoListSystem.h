#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"

class ToDoBase;

// What there is to do in the prologue. Keys that the list does not hold do nothing.
class PrologueToDoListSystem : public GameSystem<PrologueToDoListSystem> {
public:
    using ToDo = std::shared_ptr<ToDoBase>;
    using ToDos = std::vector<ToDo>;

    engine::Signal<const ToDos&, bool> ListUpdated;  // whether something was added
    engine::Signal<const ToDoBase&> ProgressUpdated, TextUpdated, CompletionUpdated;

    void AddToDoItem(ToDo item);
    void RemoveItem(const ToDo& item);
    void RemoveAll();
    ToDo FindToDo(std::string_view key) const;

    void SetProgress(std::string_view key, int current);
    void SetText(std::string_view key, std::string text);
    void SetCompleted(std::string_view key, bool completed);

    void OnFrame() override;

private:
    ToDos _todoList;
};
