/*
 * Lists the living devices, so that the newest serves and the one before it takes over when it
 * ends.
 */
#include "engine/render/Device.h"

#include "engine/render/NullDevice.h"

namespace engine {

namespace {
std::vector<Device*>& Serving() {
    static std::vector<Device*>* serving = new std::vector<Device*>;
    return *serving;
}
}

Device::Device() {
    Serving().push_back(this);
}

Device::~Device() {
    std::erase(Serving(), this);
}

Device& Device::Current() {
    // The base constructor enters the new device into the list, so back() finds it.
    if (Serving().empty())
        new NullDevice;  // serves until the process ends
    return *Serving().back();
}
}
