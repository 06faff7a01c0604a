/*
 * Feeds terrain descriptions to TerrainMeta through a fake HTTP service and checks what it then
 * knows about size, water, landmarks and indicators. Load answers one request, runs the app until
 * a callback comes, and returns the failure text, which is empty on success. The results are
 * static members, so the fixture resets them before and after each test.
 */
#include "world/TerrainMeta.h"

#include "core/Point2.h"
#include "core/Session.h"
#include "tests/support/TestApp.h"

namespace {

class TerrainMeta_ : public testing::Test {
protected:
    TerrainMeta_() {
        Session::GatewayUrl = "http://gateway";
        TerrainMeta::Reset();
    }
    // The members outlive this body, so app still stands while the static state is cleared.
    ~TerrainMeta_() override { TerrainMeta::Reset(); }

    // What went wrong, or nothing.
    std::string Load(std::string_view description) {
        // A new id for every call keeps the answers of one test apart.
        const std::string id = std::to_string(++count);
        app.Http.Answer("/terrains/" + id, description);
        // This text stays if neither callback comes within ten rounds. It is neither empty nor a
        // load failure, so both kinds of check notice it.
        std::string failure = "no answer";
        TerrainMeta::Load(
            id, [&] { failure.clear(); }, [&](std::string text) { failure = std::move(text); });
        for (int seconds = 0; seconds < 10 && failure == "no answer"; ++seconds)
            app.Run(1);
        return failure;
    }

    TestApp app;
    int count = 0;
};

TEST_F(TerrainMeta_, TakesOnlySizesThatTheWorldCanHave) {
    // A chunk is 16 tiles wide and a remainder is dropped: 100 / 16 gives 6. Only the first number
    // counts.
    const std::pair<const char*, int> sizes[] = {{"[64]", 4}, {"[100, 7]", 6}, {"[2048]", 128}};
    for (const auto& [size, chunks] : sizes) {
        EXPECT_EQ(Load(std::string(R"({"tile_count": )") + size + "}"), "") << size;
        EXPECT_EQ(TerrainMeta::ChunkCount, chunks) << size;
    }
    // 63 and 2049 lie just outside the limits of 64 and 2048. A description that is refused must
    // leave the earlier values alone.
    for (const char* wrong :
         {"{}", R"({"tile_count": []})", R"({"tile_count": [63]})", R"({"tile_count": [2049]})", "<html>"})
        EXPECT_TRUE(Load(wrong).starts_with("TerrainMeta load failed: ")) << wrong;
    EXPECT_EQ(TerrainMeta::ChunkCount, 128) << "as before";
}

TEST_F(TerrainMeta_, NamesTheKindsOfWater) {
    struct Case {
        const char* Keys;
        const char* Lake;
        const char* River;
        const char* Ocean;
    };
    // The cases show which key wins: a biome given by name beats a number, and ocean_type beats
    // is_cold_ocean. Without a key, or with the unknown lake_type 9, the lake or river falls back
    // to temperate_forest.
    const Case cases[] = {
        {R"("lake_type": 0)", "snow_field", "temperate_forest", "warm_ocean"},
        {R"("lake_type": 6, "river_type": 6, "is_cold_ocean": true)", "swamp_mud", "swamp_mud", "cold_ocean"},
        {R"("lake_type": 9, "river_type": 3, "ocean_type": 2, "is_cold_ocean": true)", "temperate_forest",
         "temperate_forest", "swamp_ocean"},
        {R"("lake_biome": "desert", "river_biome": "lava", "ocean_biome": "ice", "ocean_type": 1)", "desert", "lava",
         "ice"},
    };
    for (const Case& one : cases) {
        ASSERT_EQ(Load(std::string(R"({"tile_count": [64], )") + one.Keys + "}"), "");
        EXPECT_EQ(TerrainMeta::LakeType, one.Lake) << one.Keys;
        EXPECT_EQ(TerrainMeta::RiverType, one.River) << one.Keys;
        EXPECT_EQ(TerrainMeta::OceanType, one.Ocean) << one.Keys;
    }
}

TEST_F(TerrainMeta_, KnowsLandmarksAndBuildingsOfTheMap) {
    // The second indicator has only one coordinate, so it is left out and one remains.
    ASSERT_EQ(Load(R"({"tile_count": [64], "landmarks": [{"id": 5, "prefab": "Wreck.prefab"}],
                       "global_landmarks": [{"X": 3, "Y": 4, "Id": 5, "OffsetY": -20}],
                       "indicators": [{"Tile": [3, 4], "EntityType": 7}, {"Tile": [3], "EntityType": 8}]})"),
              "");
    EXPECT_EQ(*TerrainMeta::GetLandmarkPrefab(5), "Wreck.prefab");
    EXPECT_FALSE(TerrainMeta::GetLandmarkPrefab(6));
    EXPECT_TRUE(TerrainMeta::IsGlobalLandmark(5));
    EXPECT_EQ(TerrainMeta::GlobalLandmarks[0].OffsetY, -20);
    EXPECT_TRUE(TerrainMeta::HasGlobalIndicator(7, {3, 4}));
    EXPECT_FALSE(TerrainMeta::HasGlobalIndicator(7, {4, 3}));
    EXPECT_EQ(TerrainMeta::Indicators.size(), 1u);
    // Names are compared without regard to case, so this finds the landmark from the map. A new
    // name gets an id from 3001 on and can be looked up afterwards.
    EXPECT_EQ(TerrainMeta::GetOrAddLandmarkId("wreck.PREFAB"), 5);
    EXPECT_EQ(TerrainMeta::GetOrAddLandmarkId("Tower.prefab"), 3001);
    EXPECT_EQ(*TerrainMeta::GetLandmarkPrefab(3001), "Tower.prefab");
}
}
