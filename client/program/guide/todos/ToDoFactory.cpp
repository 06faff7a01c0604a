/*
 * Turns a record into a to-do by looking its type up in three tables of kinds; should two of them
 * hold the same type, the later one wins. The maker runs first and may set a line of its own,
 * which a message in the record then replaces. An unknown type gives null, and so does a maker
 * that returns null.
 */
#include "guide/todos/ToDoFactory.h"

#include <algorithm>

#include "engine/math/VectorTypes.h"
#include "progression/todos/ToDoBase.h"
#include "text/T.h"

using L10N::T;

REFLECT(ToDoJson, type, name, message, tooltip, tag, filters, id, index, level, ratio, count, time, time_begin,
        time_end, pos, radius)

ToDoFactory::ToDoPtr ToDoFactory::CreateToDo(const std::string& eventName, const ToDoJson& record) {
    ToDoPtr todo;
    for (const auto& kinds : {ItemKinds(), WorldKinds(), ProgressKinds()})
        if (const auto kind = std::ranges::find(kinds, record.type, &Kind::Key); kind != kinds.end())
            todo = kind->Make(record);
    if (!todo)
        return nullptr;
    // Without a name the key is built from type, id and tag, to keep records of one type apart:
    // event "intro", type "hunt", id "12" and no tag give "intro.hunt_12".
    todo->Key = eventName + '.' + (record.name.empty() ? record.type : record.name);
    if (record.name.empty())
        for (const std::string& part : {record.id, record.tag})
            if (!part.empty())
                todo->Key += '_' + part;
    if (!record.message.empty())
        todo->LocalText = T::_(record.message);
    todo->Tooltip = T::_(record.tooltip);
    return todo;
}
