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
        const bool isSameNumber = value == _value || (value != value && _value != _value);  // NaN counts as itself
        if (isSameNumber)
            return;
        _value = value;
        Changed(value);  // all hear this one, also when somebody sets another meanwhile
    }
    operator const T&() const { return _value; }

private:
    T _value{};
};
}
