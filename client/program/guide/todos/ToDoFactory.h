#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"

class ToDoBase;

// A to-do as the guide's documents have it. What a field means is up to its type.
struct ToDoJson {
    std::string type;
    std::string name;
    std::string message;  // in place of the type's own line
    std::string tooltip;
    std::string tag;
    engine::OrderedMap<std::string, engine::OrderedMap<std::string, std::string>> filters;
    std::string id;
    int index = 0;
    int level = 0;
    float ratio = 0;
    int count = 0;
    float time = 0;
    int time_begin = 0;
    int time_end = 0;
    engine::Vec2 pos{0};  // a tile
    float radius = 0;     // 200 for a tile
    REFLECTED
};

// Makes to-dos of all types.
class ToDoFactory {
public:
    using ToDoPtr = std::shared_ptr<ToDoBase>;
    struct Kind {
        std::string_view Key;
        ToDoPtr (*Make)(const ToDoJson& record);  // null when the record lacks what it needs
    };

    // Null for an unknown type.
    static ToDoPtr CreateToDo(const std::string& eventName, const ToDoJson& record);

    // Makers for the types' tables.
    template <class T>
    static ToDoPtr Make(const ToDoJson&) {
        return std::make_shared<T>();
    }
    template <class T>
    static ToDoPtr MakeWithId(const ToDoJson& record) {
        return std::make_shared<T>(record.id);
    }

private:
    static std::span<const Kind> ItemKinds();
    static std::span<const Kind> WorldKinds();
    static std::span<const Kind> ProgressKinds();
};
