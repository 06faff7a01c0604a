// Draws an island of the test servers from above, eight pixels a tile, with north at the top:
//
//   build/debug/tools/draw-island home home.png

#include <cstdio>
#include <exception>

#include "engine/files/WholeFile.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "testservers/Island.h"

using Shared::Region::Biome;

namespace {

// Every colour is opaque. River and Lake share one, and a biome without a case of its own takes
// the colour at the end, so a new biome shows up in that one until it gets a case here.
engine::Pixel ColorOf(Biome biome) {
    switch (biome) {
        case Biome::TemperateForest:
            return {0x8F, 0xA4, 0x5E, 255};
        case Biome::TropicalForest:
            return {0x6F, 0x93, 0x4C, 255};
        case Biome::Desert:
            return {0xE2, 0xBF, 0x86, 255};
        case Biome::Tundra:
            return {0xA9, 0xA4, 0x83, 255};
        case Biome::SnowField:
            return {0xDD, 0xE6, 0xE6, 255};
        case Biome::Grassland:
            return {0xB3, 0xC3, 0x7A, 255};
        case Biome::SwampMud:
            return {0x7C, 0x7A, 0x57, 255};
        case Biome::Volcanic:
            return {0x6F, 0x67, 0x62, 255};
        case Biome::PebbleBeach:
            return {0xBD, 0xB5, 0xA2, 255};
        case Biome::SandBeach:
            return {0xE0, 0xCC, 0x9C, 255};
        case Biome::River:
        case Biome::Lake:
            return {0x6D, 0xB9, 0xBC, 255};
        case Biome::Lava:
            return {0xE8, 0x74, 0x3A, 255};
        default:
            return {0x4C, 0x8F, 0x9F, 255};
    }
}

void Draw(const TestServers::Island& island, const char* file) {
    constexpr int Scale = 8;
    // The picture is square: 100 tiles would give 800 by 800 pixels.
    engine::Texture picture(island.TileCount() * Scale, island.TileCount() * Scale);
    for (int y = 0; y < picture.Height(); ++y)
        for (int x = 0; x < picture.Width(); ++x) {
            // Whole division finds the tile below a pixel, so columns 16 to 23 all ask for tile 2.
            const int natural = island.NaturalAt(x / Scale, y / Scale);
            // Trees are large dots, what else grows or lies there small ones.
            const int margin = natural < 10010 ? 1 : 3;
            // Of the eight pixels of a tile, a margin of 1 leaves 6 and a margin of 3 leaves the
            // middle 2.
            const auto isDot = [&](int place) { return place % Scale >= margin && place % Scale < Scale - margin; };
            engine::Pixel color = ColorOf(island.BiomeAt(x / Scale, y / Scale));
            // This comes before the dots because such a tile is filled to its edges. A natural of
            // 0 is an empty tile and keeps the colour of its biome.
            if (natural >= 10100)  // places to find
                color = {0xFF, 0xD8, 0x5B, 255};
            else if (natural && isDot(x) && isDot(y))
                color = natural < 10020 ? engine::Pixel{0x3C, 0x6F, 0x49, 255} : engine::Pixel{0x5A, 0x54, 0x4C, 255};
            picture.Set(x, y, color);
        }
    engine::ReplaceFile(file, engine::WritePng(picture));
}
}

int main(int count, char** arguments) {
    // Exit code 2 stands for a wrong call, 1 for an island or picture that failed.
    if (count != 3) {
        std::fputs("draw-island <island> <file.png>\n", stderr);
        return 2;
    }
    try {
        // The island is a temporary that lives until Draw returns.
        Draw(TestServers::Island(arguments[1]), arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
