#pragma once

namespace engine {

// A value whose type is known from its record alone.
template <class T>
const T& As(const void* value) {
    return *static_cast<const T*>(value);
}
template <class T>
T& As(void* value) {
    return *static_cast<T*>(value);
}
}
