#pragma once

#include <cstdint>

// Numbers that look random but come out alike for every player: they depend on the chunk, the tile and what they are
// for. Tiles are counted within the chunk.
class ChunkHash {
public:
    enum Category : std::int32_t {
        GrassBiome,
        GrassLoading,
        GrassChoose,
        GrassColor,
        NaturalName,
        SpriteX,
        SpriteY,
        NaturalBrightness,
        NaturalScale,
        NaturalYaw,
        NaturalHeight,
        NaturalColor,
        FireFly,
        RoadGrid,
        EstateColor,
    };

    ChunkHash(int coordX, int coordY);

    static std::int32_t CreateKey(int tileX, int tileY, Category category, int offset);

    float Value(int tileX, int tileY, Category category, int offset) const;                  // from 0 to 1
    int Range(int min, int max, int tileX, int tileY, Category category, int offset) const;  // `max` is left out
    float Range(float minF, float maxF, int tileX, int tileY, Category category, int offset) const;

private:
    std::uint32_t Hash(int tileX, int tileY, Category category, int offset) const;

    std::uint32_t _seed;
};
