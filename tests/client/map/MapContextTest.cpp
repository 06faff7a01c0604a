/*
 * Checks how the one shared map context turns tiles into map positions, lends itself to the world
 * map, paints explored chunks and keeps markers. The fixture sets the terrain's size, builds a
 * screen from two groups and steps it once before each test. The terrain's size is reset
 * afterwards, since it is static and would reach other tests.
 */
#include "map/MapContext.h"

#include "engine/render/Texture.h"
#include "engine/ui/TextureWidget.h"
#include "map/WorldMapGroup.h"
#include "map/indicators/MapIndicators.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"

namespace {

using engine::Vec2;

class Map : public testing::Test {
protected:
    Map() { ui.Step(0.1); }
    ~Map() override { TerrainMeta::Reset(); }

    struct Terrain {
        Terrain() {
            TerrainMeta::TileCount = 512;
            TerrainMeta::ChunkCount = 32;
        }
    } terrain;
    // Must stay below terrain and above map: members are built in order of declaration, so the
    // tile and chunk counts are set before the screen is made, and the context is fetched only
    // after that.
    ScreenTest ui{{{"MinimapGroup", ""}, {"WorldMapGroup", ""}}};
    MapContext& map = *MapContext::Instance();
};

TEST_F(Map, IsTurned) {
    EXPECT_EQ(map.MapUISize(), 2048);
    EXPECT_NEAR(glm::length(map.TileToMapPosition({256, 256}, true)), 0, 0.01);
    // The map has 2048 / 512 = 4 units per tile, so ten tiles from the centre are 40 units. Turned
    // by 45 degrees, they give 40 * 0.707 = 28.3 along both axes.
    const Vec2 right = map.TileToMapPosition({266, 256}, true);
    EXPECT_NEAR(right.x, 28.3, 0.1);
    EXPECT_NEAR(right.y, right.x, 0.01);
}

TEST_F(Map, IsLentToTheWorldMap) {
    auto* world = UIManager::Open<WorldMapGroup>();
    ui.Step(1);
    EXPECT_TRUE(map.IsWorldMapMode());
    EXPECT_EQ(map.MapUISize(), MapContext::WorldMapSize);
    map.Scale(9);
    EXPECT_EQ(map.CurrentZoomScale(), 3);
    map.Scale(1);
    // The place lies far outside the map, so the offset stops at a limit instead of following it.
    map.Focus({9999, -9999});
    EXPECT_NEAR(map.Offset().x, 393.1, 0.1);
    EXPECT_NEAR(map.Offset().y, -617.1, 0.1);
    world->Close();
    ui.Step(1);
    EXPECT_FALSE(map.IsWorldMapMode());
    EXPECT_EQ(map.CurrentZoomScale(), 1);
}

TEST_F(Map, ShowsExploredChunks) {
    // A chunk is 512 / 32 = 16 tiles wide and brings one more tile on each side, hence 18. Chunk
    // {31, 2} starts at row 32, so its border paints row 31 and leaves row 30 as sea.
    constexpr std::size_t Tiles = 18 * 18;
    constexpr auto Forest = static_cast<std::uint8_t>(TerrainA6::Biome::TemperateForest);
    constexpr auto Sea = static_cast<std::uint8_t>(TerrainA6::Biome::WarmOcean);
    const std::vector<ChunkPoint> chunks{{0, 0}, {31, 2}};
    map.HandleDefoggedChunks(chunks, std::vector(2 * Tiles, Forest));
    EXPECT_FALSE(map.IsLoadingCompleted());
    const auto& picture = *map.Picture();
    const auto forest = engine::ToPixel(map.GetBiomeColor(Forest)), sea = engine::ToPixel(map.GetBiomeColor(Sea));
    EXPECT_EQ(picture.At(0, 0), forest);
    EXPECT_EQ(picture.At(16, 16), forest) << "the tiles around it come along";
    EXPECT_EQ(picture.At(17, 17), sea);
    EXPECT_EQ(picture.At(511, 31), forest);
    EXPECT_EQ(picture.At(511, 30), sea);
}

TEST_F(Map, KeepsMarkersByTypeAndId) {
    using Logic::Map::IndicatorType;
    auto* home = MapIndicators::GetOrAdd<MapIconIndicator>("home", IndicatorType::MyHome);
    ASSERT_TRUE(home);
    EXPECT_EQ(MapIndicators::GetOrAdd<MapIconIndicator>("home", IndicatorType::MyHome), home);
    // The type is part of the key, so the same id may stand for two markers and removing one type
    // leaves the other.
    EXPECT_NE(MapIndicators::GetOrAdd<MapIconIndicator>("home", IndicatorType::Dock), home);
    MapIndicators::Remove(IndicatorType::MyHome);
    EXPECT_FALSE(MapIndicators::Get("home", IndicatorType::MyHome));
    EXPECT_TRUE(MapIndicators::Get("home", IndicatorType::Dock));
}
}
