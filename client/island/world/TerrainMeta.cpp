/*
 * Fetches the JSON description of an island's terrain, checks its size and spreads it over the
 * static fields that the rest of the client reads. Reset puts defaults in their place. The
 * landmark dictionary is filled by Load, extended by GetOrAddLandmarkId and read by
 * GetLandmarkPrefab.
 */
#include "world/TerrainMeta.h"

#include <algorithm>

#include "core/Point2.h"
#include "core/Question.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "world/TimeGauge.h"

using engine::Concat;
using Utils::Question;

namespace {

// One template of the island. Load narrows the id to 16 bits, the width of LandmarkInfo::Id.
struct LandmarkLibrary {
    int id = 0;
    std::string prefab;
    REFLECTED
};
REFLECT(LandmarkLibrary, id, prefab)

struct TerrainInfoJson {
    // The first number alone is used, for both edges.
    std::vector<int> tile_count;
    bool is_cold_ocean = false;
    int lake_type = 0;
    int river_type = 0;
    int ocean_type = 0;
    std::string lake_biome;  // each of these three wins over the number
    std::string river_biome;
    std::string ocean_biome;
    std::string tile_set;
    std::string color_set;
    std::vector<LandmarkLibrary> landmarks;
    std::vector<TerrainData::LandmarkInfo> global_landmarks;
    std::vector<TerrainData::Indicator> indicators;
    std::vector<int> time_zone;
    REFLECTED
};
REFLECT(TerrainInfoJson, (tile_count, Required), is_cold_ocean, lake_type, river_type, ocean_type, lake_biome,
        river_biome, ocean_biome, tile_set, color_set, landmarks, global_landmarks, indicators, time_zone)

constexpr const char* TemperateForest = "temperate_forest";
constexpr const char* WarmOcean = "warm_ocean";
constexpr const char* SwampMud = "swamp_mud";

// A name wins, then the number serves as an index into the table, and whatever lies outside it
// falls back: 3 gives "tropical_forest", while -1 and 7 give "temperate_forest".
std::string LakeTypeOf(const TerrainInfoJson& info) {
    constexpr const char* Types[] = {"snow_field", "tundra", TemperateForest, "tropical_forest",
                                     "grassland",  "desert", SwampMud};
    if (!info.lake_biome.empty())
        return info.lake_biome;
    return info.lake_type >= 0 && info.lake_type < std::ssize(Types) ? Types[info.lake_type] : TemperateForest;
}

std::string RiverTypeOf(const TerrainInfoJson& info) {
    if (!info.river_biome.empty())
        return info.river_biome;
    // 6 is also the index of SwampMud among the lake types; the other numbers share one river
    // type.
    return info.river_type == 6 ? SwampMud : TemperateForest;
}

std::string OceanTypeOf(const TerrainInfoJson& info) {
    constexpr const char* ColdOcean = "cold_ocean";
    if (!info.ocean_biome.empty())
        return info.ocean_biome;
    // Tested before the cold flag, so type 2 stays a swamp even when is_cold_ocean is set.
    if (info.ocean_type == 2)
        return "swamp_ocean";
    return info.ocean_type == 1 || info.is_cold_ocean ? ColdOcean : WarmOcean;
}
}

void TerrainMeta::Reset() {
    LandmarkDict.Clear();
    GlobalLandmarks.clear();
    Indicators.clear();
    TileCount = ChunkCount = 0;
    LakeType = RiverType = TemperateForest;
    OceanType = WarmOcean;
    TileSet.clear();
    ColorSet.clear();
    TimeGauge::SetTimeZone(0, 24);
}

void TerrainMeta::Load(const std::string& terrainId, std::function<void()> succeed,
                       std::function<void(std::string)> failed) {
    // Captures by value, so that the callbacks and the id still exist if the answer comes after
    // Load has returned.
    const auto apply = [=](const Question& question, TerrainInfoJson& info) {
        // An empty list counts as 0 and so fails the range test below.
        TileCount = info.tile_count.empty() ? 0 : info.tile_count[0];
        constexpr int Smallest = 64, Largest = 2048;
        if (TileCount < Smallest || TileCount > Largest) {
            engine::Log::Warning(Concat("TerrainMeta load failed: ", terrainId, ' ', question.Problem()));
            return failed(Concat("TerrainMeta load failed: ", terrainId));
        }

        LakeType = LakeTypeOf(info);
        OceanType = OceanTypeOf(info);
        RiverType = RiverTypeOf(info);
        TileSet = info.tile_set;
        ColorSet = info.color_set;
        // A chunk has 16 tiles along each edge, so the permitted sizes give 4 to 128 chunks.
        ChunkCount = TileCount / 16;
        // Without this, templates of the former island and those added by GetOrAddLandmarkId would
        // remain among the new ones.
        LandmarkDict.Clear();
        for (const LandmarkLibrary& landmark : info.landmarks)
            LandmarkDict[static_cast<std::uint16_t>(landmark.id)] = landmark.prefab;
        GlobalLandmarks = info.global_landmarks;
        Indicators = info.indicators;
        // HasGlobalIndicator reads Tile[0] and Tile[1] without looking at the size, so entries
        // with another count must go here.
        std::erase_if(Indicators, [](const auto& indicator) { return indicator.Tile.size() != 2; });
        // With any other count the gauge keeps the zone it had, such as 0 to 24 after Reset.
        if (info.time_zone.size() == 2)
            TimeGauge::SetTimeZone(static_cast<float>(info.time_zone[0]), static_cast<float>(info.time_zone[1]));
        // Comes last, so that the callback finds every field filled in.
        succeed();
    };
    Question::Ask<TerrainInfoJson>(Concat(Session::GatewayUrl, "/terrains/", terrainId), apply,
                                   {.Request = {.DisableCache = true}, .MustExist = true});
}

// The pointer leads into the dictionary, which Load and Reset clear, so it should not be kept
// across them.
const std::string* TerrainMeta::GetLandmarkPrefab(int id) {
    return LandmarkDict.Find(static_cast<std::uint16_t>(id));
}

bool TerrainMeta::IsGlobalLandmark(int id) {
    return std::any_of(GlobalLandmarks.begin(), GlobalLandmarks.end(),
                       [id](const auto& landmark) { return landmark.Id == id; });
}

bool TerrainMeta::HasGlobalIndicator(int entityType, const Point2& worldTile) {
    return std::any_of(Indicators.begin(), Indicators.end(), [&](const auto& indicator) {
        return indicator.EntityType == entityType && Point2(indicator.Tile[0], indicator.Tile[1]) == worldTile;
    });
}

// Finds a template by name, whatever its case, or adds one under the number after the largest. The
// search starts from 3000, so new ids begin at 3001: with 5 and 3004 taken the next is 3005, with
// just 5 taken it is 3001.
int TerrainMeta::GetOrAddLandmarkId(std::string_view name) {
    int largest = 3000;
    for (const auto& [id, prefab] : LandmarkDict) {
        if (Utils::Extensions::EqualsIgnoreCase(prefab, name))
            return id;
        largest = std::max<int>(largest, id);
    }
    LandmarkDict[static_cast<std::uint16_t>(largest + 1)] = std::string(name);
    return largest + 1;
}
