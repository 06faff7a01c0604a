/*
 * Checks the binary forms of terrain data byte by byte, then the chance values and text lists that
 * go with them. A chunk file is a run of 324 biomes, 289 water points and 289 river points of
 * three bytes, followed by landmark records; ChunkData splits it into the parts that the tests
 * ask. Most inputs are built by hand so that each index and value can be worked out.
 */
#include "engine/math/VectorTypes.h"
#include "world/ChunkData.h"
#include "world/ChunkHash.h"
#include "world/TerrainDataHelper.h"
#include "world/TerrainMeta.h"

namespace {

using Shared::Region::Biome;
using TerrainData::LandmarkInfo;
using TerrainData::NaturalInfo;
using testing::ElementsAre;
using Bytes = std::vector<std::uint8_t>;

// 18 * 18 biomes, 17 * 17 water points and 17 * 17 * 3 river bytes: 324 + 289 + 867, with no
// landmarks.
constexpr std::size_t SmallestFile = 1480;

TEST(TerrainRecords, LandmarksAndNaturalsHaveTheServersForm) {
    // One record of 16 bytes, the low byte first: 0x9C, 0xFF is -100. Only the rotation and the
    // three scales take a single byte.
    const Bytes landmark{0x05, 0, 0x07, 0, 0x2A, 0, 0x2D, 0x9C, 0xFF, 0, 0, 0x64, 0, 10, 11, 12};
    const auto landmarks = LandmarkInfo::FromBytes(landmark, 0);
    ASSERT_TRUE(landmarks && landmarks->size() == 1);
    const LandmarkInfo& first = landmarks->front();
    EXPECT_THAT(
        std::vector<int>({first.X, first.Y, first.Id, first.Rotate, first.OffsetX, first.OffsetY, first.OffsetZ}),
        ElementsAre(5, 7, 42, 45, -100, 0, 100));
    EXPECT_THAT(std::vector<int>({first.ScaleX, first.ScaleY, first.ScaleZ}), ElementsAre(10, 11, 12));
    EXPECT_EQ(LandmarkInfo::ToBytes(*landmarks), landmark);
    EXPECT_FALSE(LandmarkInfo::FromBytes(Bytes(15), 0)) << "one is cut off";

    // Six bytes each, so 13 bytes hold two records. The rest is ignored here, whereas a landmark
    // cut short makes the whole read fail.
    const Bytes naturals{3, 0, 4, 0, 0x10, 0x27, 5, 0, 6, 0, 0, 0, 9};  // with a byte too many
    const auto read = NaturalInfo::FromBytes(naturals);
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[0].X, 3);
    EXPECT_EQ(read[0].Y, 4);
    EXPECT_EQ(read[0].EntityType, 10000);
    EXPECT_EQ(NaturalInfo::ToBytes(read), Bytes(naturals.begin(), naturals.end() - 1));
}

TEST(TerrainRecords, ChunkFilesHoldGroundWaterRiverAndLandmarks) {
    // The biomes have a border one tile wide, so the first tile is at 18 + 1 = 19 and the last at
    // 16 * 18 + 16 = 304. The upper two bits are kept even when the biome below them is replaced.
    Bytes file(SmallestFile);
    file[0] = 2;           // the neighbour beside the first tile
    file[19] = 128 | 5;    // the first tile
    file[304] = 64 | 63;   // the last one, of a biome that nobody knows
    file[324 + 16] = 127;  // the sea, at the corner with the largest x
    file[324 + 17] = 255;  // a lake
    // River point 18 is one step along x and y, as a row has 17 points. Its third byte is the
    // depth: 51 / 255 = 0.2.
    file[613 + 3 * 18 + 1] = 255;
    file[613 + 3 * 18 + 2] = 51;
    ChunkData chunk;
    ASSERT_TRUE(chunk.LoadFromBytes(file));
    EXPECT_EQ(chunk.Biomes[0], 2);
    EXPECT_EQ(chunk.Biomes[19], 128 | 5);
    EXPECT_EQ(chunk.Biomes[304], 64 | static_cast<int>(Biome::TemperateForest));
    EXPECT_EQ(chunk.WaterData->GetWaterDepth({1, 0}, true), 1);
    EXPECT_EQ(chunk.WaterData->GetWaterDepth({1, 0}, false), 0);
    EXPECT_EQ(chunk.WaterData->GetWaterDepth({0, 1.0f / 32}, false), 0.5f) << "half-way to the lake";
    EXPECT_FLOAT_EQ(chunk.RiverData->GetRiverDepth({1.0f / 16, 1.0f / 16}), 0.2f);
    EXPECT_GT(chunk.RiverData->GetRiverFlow({1.0f / 16, 1.0f / 16}).y, 0.6f);
    EXPECT_TRUE(chunk.Landmarks.empty());

    // Whole landmarks must follow the fixed part: 1480 + 16 = 1496 is read, one byte less is not.
    const std::pair<std::size_t, bool> sizes[] = {{0, false}, {1479, false}, {1495, false}, {1496, true}};
    for (const auto& [size, isRead] : sizes)
        EXPECT_EQ(ChunkData().LoadFromBytes(Bytes(size)), isRead) << size;
}

TEST(TerrainRecords, WaterShowsOnlyWhereItIsDeepEnough) {
    std::array<bool, 16> tiles;
    EXPECT_TRUE(ChunkData::GetBorderChunk()->WaterData->CreateWaterMask(tiles, true, nullptr, {-3200, 0, 0}));
    EXPECT_THAT(tiles, testing::Each(true));
    EXPECT_FALSE(ChunkData::GetBorderChunk()->WaterData->CreateWaterMask(tiles, false, nullptr, {}));

    Bytes river(867, 127);
    // Only point 4 is deep enough. It lies on the edge shared by the first two of the 16 fields,
    // so both must show water.
    for (std::size_t point = 0; point < 289; ++point)
        river[point * 3 + 2] = point == 4 ? 5 : 4;  // between the first two tiles
    EXPECT_TRUE(RiverData(17, 17, river).CreateRiverMask(tiles));
    EXPECT_EQ(std::count(tiles.begin(), tiles.end(), true), 2);
    EXPECT_TRUE(tiles[0] && tiles[1]);
}

TEST(TerrainRecords, ChanceIsTheSameForEveryPlayer) {
    // This has to be set before a ChunkHash is made, because it goes into the seed: chunk (1, 0)
    // becomes 1 * 8 + 0, the same as (0, 8).
    TerrainMeta::ChunkCount = 8;
    EXPECT_EQ(ChunkHash::CreateKey(3, 2, ChunkHash::NaturalYaw, 1), 2340);
    // The published hash of four zero bytes is 08D6D969.
    const ChunkHash first(0, 0);
    EXPECT_FLOAT_EQ(first.Value(0, 0, ChunkHash::GrassBiome, 0), 0x08D6D969 / 4294967296.0f);
    // The upper end is excluded: 148298089 % 10 is 9, which gives 19. An empty range returns its
    // lower end.
    EXPECT_EQ(first.Range(10, 20, 0, 0, ChunkHash::GrassBiome, 0), 10 + 0x08D6D969 % 10);
    EXPECT_EQ(first.Range(7, 7, 0, 0, ChunkHash::GrassBiome, 0), 7);
    EXPECT_EQ(ChunkHash(1, 0).Value(4, 5, ChunkHash::SpriteX, 0), ChunkHash(0, 8).Value(4, 5, ChunkHash::SpriteX, 0));
}

TEST(TerrainRecords, ListsInTextsLeaveNothingUnreadable) {
    // Spaces and case do not matter and empty parts are skipped. An unknown word still takes its
    // place in the list, as TemperateForest here and as 0 below.
    EXPECT_THAT(TerrainDataHelper::ParseBiome(" desert |lake||Volcanic|atlantis"),
                ElementsAre(Biome::Desert, Biome::Lake, Biome::Volcanic, Biome::TemperateForest));
    EXPECT_THAT(TerrainDataHelper::ParseEntityTypes("10001| 10002|axe"), ElementsAre(10001, 10002, 0));
}
}
