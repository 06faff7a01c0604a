#pragma once

#include <string>

namespace engine {

// What the graphics device tells of itself, for reports of errors. Ids and memory are 0 where the system doesn't say.
struct GraphicsFacts {
    std::string Name, Vendor, Version;
    int MemoryMegabytes = 0;
    int VendorId = 0, DeviceId = 0;
    int ShaderLevel = 0;  // 32 for 3.2
    int MaxTextureSize = 0;
    bool HasArrayTextures = false;

    static GraphicsFacts& Current();
    void AskSystem();  // for the ids and the memory
};
}
