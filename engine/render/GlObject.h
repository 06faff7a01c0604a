#pragma once

#include <memory>

#include "engine/render/DeviceObject.h"

namespace engine {

// Everything that belongs to one graphics context holds this; it says whether the context still exists.
struct GlContextLife {
    bool IsOver = false;
};
using SharedLife = std::shared_ptr<GlContextLife>;

// The device's object in a slot; a fresh one when the context is new.
template <class T>
T& ObjectIn(DeviceSlot& slot, const SharedLife& life) {
    auto* object = static_cast<T*>(slot.Object.get());
    if (!object || object->Life != life) {
        slot.Object = std::make_unique<T>(life);
        object = static_cast<T*>(slot.Object.get());
    }
    return *object;
}
}
