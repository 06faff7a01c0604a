#pragma once

#include <cstdint>
#include <memory>
#include <utility>

namespace engine {

// What the device keeps of a texture, a mesh or a shader. It may vanish at any time, with the device or when a phone
// takes the graphics context away; the device makes it again from the contents that stay in memory.
class DeviceObject {
public:
    virtual ~DeviceObject() = default;
};

// Belongs to one texture, mesh or shader and is never copied along with it.
struct DeviceSlot {
    DeviceSlot() = default;
    DeviceSlot(const DeviceSlot&) {}
    DeviceSlot(DeviceSlot&& other) noexcept : Object(std::move(other.Object)) {}
    DeviceSlot& operator=(const DeviceSlot&) {
        Object.reset();
        return *this;
    }
    DeviceSlot& operator=(DeviceSlot&& other) noexcept {
        Object = std::move(other.Object);
        return *this;
    }

    std::unique_ptr<DeviceObject> Object;
};
}
