#pragma once

#include <string>

namespace engine {
struct Type;
}

// Any value of the type table as an indented text, for logs and developers' screens.
struct ClassToString {
    static std::string Get(const engine::Type& type, const void* value);
    template <class T>
    static std::string Get(const T& record) {
        return Get(T::Reflection, &record);
    }
};
