#pragma once

#include <functional>
#include <string>

// The description of the island's terrain: everything about it that no chunk tells.
class TerrainMeta {
public:
    static void Reset();

    // Fetches it from the gateway; one of the two is called.
    static void Load(const std::string& terrainId, std::function<void()> succeed,
                     std::function<void(std::string)> failed);

    static inline std::string TerrainId;  // of the description that is loaded
};
