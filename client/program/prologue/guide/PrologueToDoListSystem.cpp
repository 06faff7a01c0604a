/*
 * Holds the prologue's tasks in the order they were added and reports changes through signals,
 * which the list on the screen follows. An entry's own add or remove callback runs before
 * ListUpdated goes out. The setters change the shared entry first and then signal, so listeners
 * read the new value.
 */
#include "prologue/guide/PrologueToDoListSystem.h"

#include <algorithm>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "progression/todos/ToDoBase.h"

void PrologueToDoListSystem::AddToDoItem(ToDo item) {
    // Keys must be unique, since FindToDo returns the first match; the entry already there is
    // kept.
    if (FindToDo(item->Key)) {
        engine::Log::Error(engine::Concat("Duplicate key: ", item->Key));
    } else {
        _todoList.push_back(item);
        item->OnAddItem();
    }
    ListUpdated(_todoList, true);
}

void PrologueToDoListSystem::RemoveItem(const ToDo& item) {
    if (std::erase(_todoList, item) > 0)
        item->OnRemoveItem();
    ListUpdated(_todoList, false);
}

void PrologueToDoListSystem::RemoveAll() {
    // The member list is emptied before the callbacks run, so whatever they add or remove cannot
    // disturb this loop.
    for (const ToDo& item : std::exchange(_todoList, {}))
        item->OnRemoveItem();
    ListUpdated(_todoList, false);
}

PrologueToDoListSystem::ToDo PrologueToDoListSystem::FindToDo(std::string_view key) const {
    const auto found = std::ranges::find_if(_todoList, [key](const ToDo& item) { return item->Key == key; });
    return found == _todoList.end() ? nullptr : *found;
}

void PrologueToDoListSystem::SetProgress(std::string_view key, int current) {
    if (const ToDo item = FindToDo(key)) {
        item->CurrentProgress = current;
        ProgressUpdated(*item);
    }
}

void PrologueToDoListSystem::SetText(std::string_view key, std::string text) {
    if (const ToDo item = FindToDo(key)) {
        item->LocalText = std::move(text);
        TextUpdated(*item);
    }
}

void PrologueToDoListSystem::SetCompleted(std::string_view key, bool completed) {
    if (const ToDo item = FindToDo(key)) {
        item->IsCompleted = completed;
        CompletionUpdated(*item);
    }
}

void PrologueToDoListSystem::OnFrame() {
    // Process may shorten the list, hence the backward walk and the second bounds check. If the
    // last of three entries clears the list, indices 1 and 0 are skipped.
    for (std::size_t i = _todoList.size(); i-- > 0;)
        if (i < _todoList.size() && !_todoList[i]->IsCompleted)
            _todoList[i]->Process();
}
