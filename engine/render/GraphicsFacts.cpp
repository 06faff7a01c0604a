/*
 * Keeps one record of the graphics device for the whole process and reads its ids and memory from
 * Linux's sysfs.
 */
#include "engine/render/GraphicsFacts.h"

#include <cstdlib>
#include <string_view>

#include "engine/files/WholeFile.h"
#include "engine/text/Concat.h"

namespace engine {

GraphicsFacts& GraphicsFacts::Current() {
    static GraphicsFacts facts;
    return facts;
}

void GraphicsFacts::AskSystem() {
    const auto read = [](std::string_view name) {  // "0x10de", or a number of bytes
        const auto text = ReadFile(Concat("/sys/class/drm/card0/device/", name));
        return text ? std::strtoll(text->c_str(), nullptr, 0) : 0;
    };
    VendorId = static_cast<int>(read("vendor"));
    DeviceId = static_cast<int>(read("device"));
    // Shifting by 20 bits divides by 1048576: 8589934592 bytes become 8192 megabytes.
    MemoryMegabytes = static_cast<int>(read("mem_info_vram_total") >> 20);
}
}
