/*
 * Keeps the one list of registered operations and finds the one that fits an object, a name and
 * arguments.
 */
#include "developer/diagnostics/WatchCalls.h"

// Created on first use, so static WatchCalls objects can register in whatever order the files are
// initialised.
std::vector<WatchCalls::Entry>& WatchCalls::All() {
    static std::vector<Entry> all;
    return all;
}

std::optional<WatchCalls::Value> WatchCalls::Call(const Value& object, std::string_view name,
                                                  std::span<const Value> arguments) {
    // Own type first, then its bases. An entry that declines the arguments doesn't end the search,
    // so several may share a name.
    for (const engine::Type* type = object.Data ? object.Type : nullptr; type; type = type->Base)
        for (const Entry& entry : All())
            if (entry.Owner == type && entry.Name == name)
                if (auto result = entry.Call(object.Data, arguments))
                    return result;
    return {};
}
