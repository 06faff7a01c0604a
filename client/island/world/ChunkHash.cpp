/*
 * Each number is a hash of a tile key, seeded with the chunk, then scaled to a fraction or a
 * range; nothing is stored between calls, so the order of calls doesn't matter.
 */
#include "world/ChunkHash.h"

#include "world/TerrainMeta.h"

#define XXH_INLINE_ALL
#include <xxhash.h>

namespace {
constexpr float ToFraction = 0x1p-32f;
}

ChunkHash::ChunkHash(int coordX, int coordY)
    : _seed(static_cast<std::uint32_t>(coordY) +
            static_cast<std::uint32_t>(coordX) * static_cast<std::uint32_t>(TerrainMeta::ChunkCount)) {}

// Keys stay apart while both tile numbers are 0 to 15 and `offset` is 0: tile (3, 2) in category 1
// gives 3 + 32 + 256 = 291. An offset of 1 gives the key of the next tile in x.
std::int32_t ChunkHash::CreateKey(int tileX, int tileY, Category category, int offset) {
    return tileX + 16 * tileY + 256 * category + offset;
}

std::uint32_t ChunkHash::Hash(int tileX, int tileY, Category category, int offset) const {
    const std::int32_t key = CreateKey(tileX, tileY, category, offset);
    return XXH32(&key, sizeof key, _seed);
}

// Both ends can occur, since the largest hashes round up to 2^32 as floats.
float ChunkHash::Value(int tileX, int tileY, Category category, int offset) const {
    return static_cast<float>(Hash(tileX, tileY, category, offset)) * ToFraction;
}

int ChunkHash::Range(int min, int max, int tileX, int tileY, Category category, int offset) const {
    if (max <= min)
        return min;
    // Signed 64 bits hold the hash and `max - min` without overflow. With 2, 5 and a hash of 10
    // the result is 2 + 10 % 3 = 3.
    const std::int64_t hash = Hash(tileX, tileY, category, offset);
    return static_cast<int>(min + hash % (static_cast<std::int64_t>(max) - min));
}

float ChunkHash::Range(float minF, float maxF, int tileX, int tileY, Category category, int offset) const {
    return minF + (maxF - minF) * static_cast<float>(Hash(tileX, tileY, category, offset)) * ToFraction;
}
