#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "core/WorldPosition.h"
#include "shared/Region.h"

namespace TestServers {

// An island as the servers know it, made from the plan in world/islands. The same plan always gives the same island.
class Island {
public:
    static constexpr int ChunkSize = 16;

    explicit Island(const std::string& id);  // throws when there is no such plan

    // The same for whoever asks, as it takes a while to make one.
    static const Island& Of(const std::string& id);

    int TileCount() const { return _size; }  // along each edge
    int ChunkCount() const { return _size / ChunkSize; }

    // What the gateway serves of a chunk: its ground, its waters and its landmarks.
    std::string ChunkFile(int chunkX, int chunkY) const;
    // The trees, rocks and the like on it, which the game server sends.
    using IsBuiltOn = std::function<bool(const Point2& tile)>;  // nothing grows there
    std::vector<std::uint8_t> Garden(int chunkX, int chunkY, const IsBuiltOn& isBuiltOn = {}) const;
    std::vector<std::uint8_t> Garden(const Point2& tile) const;  // the same of one tile

    // Of one tile; tiles around the island are open sea.
    Shared::Region::Biome BiomeAt(int x, int y) const;
    std::uint8_t GroundAt(int x, int y) const;  // the same as chunk files have it, with two marks
    int NaturalAt(int x, int y) const { return _naturals[IndexOf(x, y)]; }     // its entity type, or 0
    bool IsWayFree(const WorldPosition& from, const WorldPosition& to) const;  // dry, with nothing in the way

private:
    struct Plan;
    struct River;

    struct Corner {
        std::uint8_t Water = 0;
        std::array<std::uint8_t, 3> River{127, 127, 0};  // flow along x and y, and depth
    };

    struct Landmark {
        int X, Y;           // its tile
        std::string Bytes;  // as chunk files hold it
    };

    void Flood(const Plan& plan);
    void LayGround(const Plan& plan);
    void Grow(const Plan& plan);
    std::size_t IndexOf(int x, int y) const { return static_cast<std::size_t>(x + y * _size); }
    const Corner& CornerAt(int x, int y) const { return _corners[static_cast<std::size_t>(x + y * (_size + 1))]; }

    int _size = 0;
    std::uint8_t _sea = 0;              // the ground around the island
    std::vector<std::uint8_t> _ground;  // a biome for each tile, with two marks
    std::vector<std::uint16_t> _naturals;
    std::vector<Corner> _corners;
    std::vector<Landmark> _landmarks;
};
}
