/*
 * Stores a value and fires Changed after a Set that alters it; an equal value is ignored.
 */
#pragma once

#include "engine/events/Signal.h"

namespace Utils {

// A value that tells when it really changes.
template <class T>
class Observable {
public:
    engine::Signal<const T&> Changed;

    const T& Value() const { return _value; }
    void Set(T value) {
        if (value == _value)
            return;
        // Stored before the signal, so listeners that call Value get the new one.
        _value = std::move(value);
        Changed(_value);
    }
    operator const T&() const { return _value; }

private:
    T _value{};
};
}
