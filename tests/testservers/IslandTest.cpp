/*
 * Reads the bytes that an Island hands out for its chunks and gardens, and checks that they fit
 * together. The offsets and the two small readers turn a tile within a chunk into a place in the
 * file. Each test runs for both islands, which are made once and then shared, so tests may only
 * read them.
 */
#include "testservers/Island.h"

#include <cstdint>
#include <map>

using Shared::Region::Biome;
using TestServers::Island;

namespace {
// Ground takes 18 * 18 = 324 bytes and water 17 * 17 = 289, so the river begins at 613 and the
// landmarks at 613 + 3 * 289 = 1480.
constexpr std::size_t WaterAt = 18 * 18;
constexpr std::size_t RiverAt = WaterAt + 17 * 17;
constexpr std::size_t LandmarksAt = RiverAt + 3 * 17 * 17;

// Both x and y go from -1 to 16, as a border surrounds the chunk: (-1, -1) is byte 0 and (16, 16)
// is byte 323, the last one.
int Ground(const std::string& chunk, int x, int y) {
    return static_cast<std::uint8_t>(chunk[static_cast<std::size_t>(x + 1 + (y + 1) * 18)]);
}
int Water(const std::string& chunk, int x, int y) {
    return static_cast<std::uint8_t>(chunk[WaterAt + static_cast<std::size_t>(x + y * 17)]);
}
}

class Islands : public testing::TestWithParam<const char*> {
protected:
    static const Island& Made(const std::string& id) {
        // Lives as long as the program. An island is built only when its id is new, and a map
        // never moves its entries, so the references stay good.
        static std::map<std::string, Island> islands;
        return islands.try_emplace(id, id).first->second;
    }

    const Island& island = Made(GetParam());
};
INSTANTIATE_TEST_SUITE_P(All, Islands, testing::Values("home", "volcano"));

TEST_P(Islands, AreWholeAcrossTheirChunks) {
    for (int y = 0; y + 1 < island.ChunkCount(); ++y)
        for (int x = 0; x + 1 < island.ChunkCount(); ++x) {
            const std::string here = island.ChunkFile(x, y);
            const std::string right = island.ChunkFile(x + 1, y);
            ASSERT_EQ((here.size() - LandmarksAt) % 16, 0u);
            for (int along = 0; along < 16; ++along) {
                // Neighbours overlap: tile 16 here is tile 0 on the right, and tile 15 here is the
                // right one's border at -1.
                ASSERT_EQ(Ground(here, 16, along), Ground(right, 0, along));
                ASSERT_EQ(Ground(here, 15, along), Ground(right, -1, along));
                ASSERT_EQ(Water(here, 16, along), Water(right, 0, along));
            }
        }
}

TEST_P(Islands, LieInTheDeepSea) {
    const int last = island.ChunkCount() - 1;
    for (int i = 0; i <= last; ++i)
        for (int along = 0; along <= 16; ++along) {
            EXPECT_EQ(Water(island.ChunkFile(i, 0), along, 0), 127);
            EXPECT_EQ(Water(island.ChunkFile(i, last), along, 16), 127);
            EXPECT_EQ(Water(island.ChunkFile(0, i), 0, along), 127);
            EXPECT_EQ(Water(island.ChunkFile(last, i), 16, along), 127);
        }
}

TEST_P(Islands, BearPlantsOnLandOnly) {
    int count = 0;
    for (int y = 0; y < island.ChunkCount(); ++y)
        for (int x = 0; x < island.ChunkCount(); ++x) {
            const std::vector<std::uint8_t> garden = island.Garden(x, y);
            // Six bytes make a plant: tile x, tile y and entity type, each with its low byte
            // first. The bytes 27 and 39 give 27 + 39 * 256 = 10011.
            for (std::size_t at = 0; at < garden.size(); at += 6, ++count) {
                const int tileX = garden[at] + garden[at + 1] * 256;
                const int tileY = garden[at + 2] + garden[at + 3] * 256;
                const int entityType = garden[at + 4] + garden[at + 5] * 256;
                ASSERT_EQ(tileX / 16, x);
                ASSERT_EQ(tileY / 16, y);
                ASSERT_EQ(entityType, island.NaturalAt(tileX, tileY));
                const Biome ground = island.BiomeAt(tileX, tileY);
                ASSERT_FALSE(ground == Biome::WarmOcean || ground == Biome::River || ground == Biome::Lake);
            }
        }
    // Without this, empty gardens would pass, since the loop above would check nothing.
    EXPECT_GT(count, 500);
}
