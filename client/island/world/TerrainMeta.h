#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "world/TerrainData.h"

struct Point2;

// The description of the island's terrain: everything about it that no chunk tells. It is loaded after every login.
class TerrainMeta {
public:
    static inline int TileCount = 0;   // along each edge
    static inline int ChunkCount = 0;  // likewise
    static inline std::string LakeType;
    static inline std::string RiverType;
    static inline std::string OceanType;
    static inline std::string TileSet;   // which textures the ground has, see TerrainA6
    static inline std::string ColorSet;  // which colours the world has
    static inline std::vector<TerrainData::LandmarkInfo> GlobalLandmarks;  // seen from afar
    static inline std::vector<TerrainData::Indicator> Indicators;

    static void Reset();

    // Fetches it from the gateway; one of the two is called. A failure leaves what was loaded before.
    static void Load(const std::string& terrainId, std::function<void()> succeed,
                     std::function<void(std::string)> failed);

    static const std::string* GetLandmarkPrefab(int id);  // null for an unknown one
    static bool IsGlobalLandmark(int id);
    static bool HasGlobalIndicator(int entityType, const Point2& worldTile);
    static int GetOrAddLandmarkId(std::string_view name);

private:
    static inline engine::OrderedMap<std::uint16_t, std::string> LandmarkDict;  // their templates
};
