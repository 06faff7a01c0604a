/*
 * Runs the steps of one entry and works out from two times how visible it is. OnAddItem and
 * OnRemoveItem set these times and pass the call on to the steps; WillBeRemoved, IsReady and
 * TweenRatio read them. The list system calls Update in each frame and drops the entry when the
 * ratio falls below 0.
 */
#include "progression/todos/ToDoCollection.h"

#include <algorithm>

#include "core/Enums.h"
#include "engine/app/Time.h"
#include "engine/text/Concat.h"
#include "text/T.h"

using engine::Time;

namespace {
constexpr float SecondsUntilFading = 1;
}

const std::string& ToDoCollection::Key() const {
    return _key.empty() && !ToDoList.empty() ? ToDoList.front()->Key : _key;
}

void ToDoCollection::OnAddItem() {
    _addedTime = Time::Now;
    _removedTime = 0;
    for (const auto& todo : std::vector(ToDoList))
        todo->OnAddItem();
}

void ToDoCollection::OnRemoveItem() {
    _addedTime = 0;
    // Lies in the future, so the entry stays fully visible for one more second before it fades.
    _removedTime = Time::Now + SecondsUntilFading;
    for (const auto& todo : std::vector(ToDoList))
        todo->OnRemoveItem();
}

std::string ToDoCollection::GetDisabledMessage() const {
    return std::string(L10N::T::_("이 섬에서 진행할 수 없습니다."));
}

bool ToDoCollection::IsReady() const {
    return _addedTime > 0 && !WillBeRemoved() &&
           std::ranges::any_of(ToDoList, [](const auto& todo) { return !todo->IsCompleted; });
}

// Added at 10, it has 0.4 at 10.4 and 1 from 11 on. Removed at 20, _removedTime is 21: the ratio
// stays 1 until then, is 0.75 at 21.25, 0 at 22 and negative after that. The way out has no lower
// clamp, since the list waits for a value below 0.
float ToDoCollection::TweenRatio() const {
    const float fadedIn = std::clamp(Time::Now - _addedTime, 0.0f, 1.0f);
    if (fadedIn < 1 || !WillBeRemoved())
        return fadedIn;
    return std::min(1.0f, 1 - (Time::Now - _removedTime));
}

void ToDoCollection::Update() {
    for (const auto& todo : std::vector(ToDoList))
        if (!todo->IsCompleted)
            todo->Process();
}

ToDoBase* ToDoCollection::FindToDo(std::string_view key) const {
    const auto found = std::ranges::find_if(ToDoList, [&](const auto& todo) { return todo->Key == key; });
    return found == ToDoList.end() ? nullptr : found->get();
}

bool ToDoCollection::Has(const ToDoBase& todo) const {
    return std::ranges::any_of(ToDoList, [&](const auto& own) { return own.get() == &todo; });
}

std::string ToDoCollection::GetToDoIconName(::NPCType npcType) {
    return engine::Concat("todo_icon_npc_", Utils::Enums<::NPCType>::NameOf(npcType));
}
