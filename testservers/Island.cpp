/*
 * Makes an island from its plan and writes it out as bytes. The constructor reads the plan; then
 * Flood gives each tile corner its water, LayGround gives each tile a biome, partly from those
 * corners, and Grow sets what stands on that ground, so the three must run in this order. They
 * share Plan::Height and the noise of Hills, which depend on nothing but the place and the plan.
 * Afterwards the island stays as it is: ChunkFile and Garden pack it, and BiomeAt and IsWayFree
 * look things up in it.
 */
#include "testservers/Island.h"

#define GLM_ENABLE_EXPERIMENTAL

#include <algorithm>
#include <cmath>
#include <map>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/noise.hpp>
#include <glm/gtx/spline.hpp>

#include "core/KUtility.h"
#include "engine/files/WholeFile.h"
#include "engine/math/VectorTypes.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"
#include "testservers/World.h"

using engine::Concat;
using engine::Vec2;
using engine::Vec3;
using Shared::Region::Biome;

namespace TestServers {
namespace {

// The two top bits of a ground byte. The biome has the lower six, which BiomeAt cuts out with 63,
// so no biome may have a higher number.
constexpr std::uint8_t CantWalk = 128;
constexpr std::uint8_t CantPlant = 64;

// A circle: its middle and its radius, in tiles.
using Circle = Vec3;

float Distance(Vec2 place, const Circle& circle) {
    return glm::distance(place, Vec2(circle)) / circle.z;  // 1 on its edge
}
bool IsInAny(Vec2 place, const std::vector<Circle>& circles) {
    return std::any_of(circles.begin(), circles.end(),
                       [&](const Circle& circle) { return Distance(place, circle) < 1; });
}

// Hills of all sizes, from about -1 to 1.
float Hills(Vec2 place) {
    float height = 0;
    float share = 1;
    for (int size = 0; size < 4; ++size) {
        height += glm::perlin(place) * share;
        // Twice as fine each time, at half the share. Perlin noise is 0 at whole numbers, and the
        // shift keeps those spots from falling together in all sizes.
        place = place * 2.0f + 17.3f;
        share /= 2;
    }
    return height;
}

std::uint8_t ToByte(float share) {
    // Without the clamp, a share beyond 1 would wrap around: 1.2 makes 306, which is 50 in a byte.
    return static_cast<std::uint8_t>(std::lround(glm::clamp(share, 0.0f, 1.0f) * 255));
}

void Append(std::string& bytes, int number) {
    bytes += static_cast<char>(number & 255);
    bytes += static_cast<char>(number >> 8 & 255);
}
}

struct Island::Plan {
    struct Patch {
        Shared::Region::Biome Biome{};
        Circle Place{};
        REFLECTED
    };
    struct Thing {
        int X = 0, Y = 0, EntityType = 0;
        REFLECTED
    };
    struct Landmark {
        int X = 0, Y = 0, Id = 0, Rotate = 0, OffsetX = 0, OffsetY = 0, OffsetZ = 0;
        REFLECTED
    };

    std::vector<int> TileCount;
    Vec2 Seed{};
    Biome Ocean{}, Beach{};
    std::vector<Biome> Land;  // from dry to wet
    std::vector<Patch> Patches;
    std::vector<Circle> Lakes;
    std::vector<Vec2> River;  // from its source to the sea
    float RiverWidth = 0;
    std::vector<Circle> Clearings;
    engine::OrderedMap<std::string, engine::OrderedMap<int, float>> Garden;  // how many of a hundred tiles bear what
    std::vector<Thing> Things;
    std::vector<Landmark> Landmarks;

    explicit Plan(const std::string& id);
    float Height(Vec2 place) const;  // 0 at the shore, below it under the sea
    REFLECTED
};
REFLECT(Island::Plan::Patch, Biome, Place)
REFLECT(Island::Plan::Thing, X, Y, EntityType)
REFLECT(Island::Plan::Landmark, X, Y, Id, Rotate, OffsetX, OffsetY, OffsetZ)
REFLECT(Island::Plan, TileCount, Seed, Ocean, Beach, Land, Patches, Lakes, River, RiverWidth, Clearings, Garden, Things,
        Landmarks)

Island::Plan::Plan(const std::string& id) {
    // How large it is stands in the description that players load.
    for (const char* folder : {"/terrains/", "/islands/"}) {
        // Both documents fill the same object, one after the other, and a missing one throws, so
        // no island comes from half a plan.
        const std::string path = Concat(folder, id);
        const std::optional<std::string> text = engine::ReadFile(World::FileOf(path));
        if (!text)
            throw std::invalid_argument(Concat("There is no document ", path));
        engine::ReadJson(Reflection, engine::JsonDocument(*text).Root(), this, {.HasEnumNames = true});
    }
}

float Island::Plan::Height(Vec2 place) const {
    const float size = static_cast<float>(TileCount[0]);
    // 0 in the middle of the island and 1 at its border, where the edge term forces sea: halfway
    // along a side the height is 0.72 - 1 - 1 = -1.28, and the hills add only about 0.3.
    const Vec2 fromMiddle = glm::abs(place / size * 2.0f - 1.0f);
    const float edge = glm::smoothstep(0.7f, 1.0f, std::max(fromMiddle.x, fromMiddle.y));
    return 0.72f - glm::length(fromMiddle) + 0.3f * Hills(place / 42.0f + Seed) - edge;
}

// A line of points through the given ones, close enough to each other to look like a curve.
struct Island::River {
    struct Point {
        Vec2 Place;
        Vec2 Flow;
        float HalfWidth;
    };
    std::vector<Point> Points;

    explicit River(const Plan& plan) {
        const std::vector<Vec2>& course = plan.River;
        // Each stretch of the curve needs a point before and behind it, so the first and the last
        // point also stand in for those beyond the ends.
        const auto at = [&](std::ptrdiff_t i) {
            return course[static_cast<std::size_t>(std::clamp<std::ptrdiff_t>(i, 0, std::ssize(course) - 1))];
        };
        constexpr int Steps = 24;
        for (std::ptrdiff_t i = 0; i + 1 < std::ssize(course); ++i)
            for (int step = 0; step < Steps; ++step) {
                const float t = static_cast<float>(step) / Steps;
                // Makes the river wider downstream: with three points it reaches (1 + 23/24) / 3 =
                // 0.65, and half the width goes from 0.35 to about 0.55 of RiverWidth.
                const float way = (static_cast<float>(i) + t) / static_cast<float>(course.size());
                const Vec2 place = glm::catmullRom(at(i - 1), at(i), at(i + 1), at(i + 2), t);
                const Vec2 ahead = glm::catmullRom(at(i - 1), at(i), at(i + 1), at(i + 2), t + 0.01f);
                Points.push_back({place, glm::normalize(ahead - place), plan.RiverWidth * (0.35f + 0.3f * way)});
            }
    }

    // 0 on its banks and beyond, 1 in the middle.
    float Depth(Vec2 place, Vec2& flow) const {
        // The deepest point wins and sets the flow; halfway to the bank gives 1 - 0.25 = 0.75.
        // `flow` stays untouched where no point reaches.
        float depth = 0;
        for (const Point& point : Points) {
            const float across = glm::distance(place, point.Place) / point.HalfWidth;
            if (1 - across * across > depth) {
                depth = 1 - across * across;
                flow = point.Flow;
            }
        }
        return depth;
    }
};

Island::Island(const std::string& id) {
    const Plan plan(id);
    // Throws for an empty TileCount, before Height reads the first entry unchecked.
    _size = plan.TileCount.at(0);
    _sea = static_cast<std::uint8_t>(plan.Ocean);
    Flood(plan);
    LayGround(plan);
    Grow(plan);
    for (const Plan::Landmark& landmark : plan.Landmarks) {
        std::string bytes;
        for (const int number : {landmark.X, landmark.Y, landmark.Id})
            Append(bytes, number);
        bytes += static_cast<char>(landmark.Rotate);
        for (const int number : {landmark.OffsetX, landmark.OffsetY, landmark.OffsetZ})
            Append(bytes, number);
        bytes += "\1\1\1";  // its size, of which nobody makes use
        _landmarks.push_back({landmark.X, landmark.Y, std::move(bytes)});
    }
}

const Island& Island::Of(const std::string& id) {
    // References into a map stay valid when more islands are added, so callers may keep theirs. If
    // the constructor throws, nothing is stored and the next call tries again.
    static std::map<std::string, Island> islands;
    const auto known = islands.find(id);
    return known == islands.end() ? islands.emplace(id, id).first->second : known->second;
}

void Island::Flood(const Plan& plan) {
    const River river(plan);
    for (int y = 0; y <= _size; ++y)
        for (int x = 0; x <= _size; ++x) {
            const Vec2 place(x, y);
            const float height = plan.Height(place);
            Corner& corner = _corners.emplace_back();
            // The sea takes 0 to 127 and lakes 128 and above, so one byte tells them apart: a
            // height of -0.1 gives 102 / 2 = 51, and -0.25 or less gives 127. Where lakes overlap,
            // the later one counts.
            if (height < 0)
                corner.Water = ToByte(-height * 4) / 2;
            else
                for (const Circle& lake : plan.Lakes)
                    if (const float depth = 1.25f - Distance(place, lake) + 0.3f * Hills(place / 9.0f); depth > 0.25f)
                        corner.Water = static_cast<std::uint8_t>(128 + ToByte(depth) / 2);

            // Flow along each axis is stored with -1 to 1 spread over 0 to 255. The depth fades
            // from full at the shore to nothing at a height of -0.125.
            Vec2 flow{};
            // At its mouth the river gets lost in the sea.
            if (const float depth = river.Depth(place, flow) * glm::clamp(1 + height * 8, 0.0f, 1.0f); depth > 0.02f)
                corner.River = {ToByte(flow.x / 2 + 0.5f), ToByte(flow.y / 2 + 0.5f), ToByte(depth)};
        }
}

void Island::LayGround(const Plan& plan) {
    for (int y = 0; y < _size; ++y)
        for (int x = 0; x < _size; ++x) {
            const Vec2 place(x + 0.5f, y + 0.5f);
            const float height = plan.Height(place);
            const float wetness = 0.5f + 0.5f * Hills(place / 30.0f - plan.Seed);
            // Stopping at 0.999 keeps the index inside Land: with four biomes, 3.996 gives the
            // last one, 3, where 1 would give 4.
            const auto land = static_cast<std::size_t>(glm::clamp(wetness, 0.0f, 0.999f) * std::size(plan.Land));
            // Only a start: patches, beach, sea, lake and river follow, and each overrides what
            // came before it.
            Biome biome = plan.Land[land];
            for (const Plan::Patch& patch : plan.Patches)
                if (Distance(place, patch.Place) + 0.3f * Hills(place / 7.0f) < 1)
                    biome = patch.Biome;
            if (height < 0.07f + 0.03f * Hills(place / 6.0f))
                biome = plan.Beach;

            // The waters take the tiles that they cover for the most part.
            int sea = 0, lake = 0, stream = 0;
            // Sums up the tile's four corners, so the limits below are four times an average: 20
            // of 127 for the sea, 50 of 127 for a lake, 80 of 255 for the river.
            for (const auto& [right, up] : {std::pair(0, 0), {1, 0}, {0, 1}, {1, 1}}) {
                const Corner& corner = CornerAt(x + right, y + up);
                sea += corner.Water < 128 ? corner.Water : 0;
                lake += corner.Water >= 128 ? corner.Water - 128 : 0;
                stream += corner.River[2];
            }
            if (sea > 4 * 20)
                biome = plan.Ocean;
            if (lake > 4 * 50)
                biome = Biome::Lake;
            if (stream > 4 * 80)
                biome = Biome::River;
            const int marks = biome == Biome::Lava ? CantWalk | CantPlant : 0;
            _ground.push_back(static_cast<std::uint8_t>(static_cast<int>(biome) | marks));
        }
}

void Island::Grow(const Plan& plan) {
    _naturals.resize(_ground.size());
    for (int y = 0; y < _size; ++y)
        for (int x = 0; x < _size; ++x) {
            const Vec2 place(x + 0.5f, y + 0.5f);
            const auto* kinds =
                plan.Garden.Find(engine::NameOf(ReflectionOf(Biome{}), static_cast<int>(BiomeAt(x, y))));
            if (!kinds || IsInAny(place, plan.Clearings))
                continue;
            // Woods and glades.
            const float density = glm::clamp(1 + 1.6f * Hills(place / 11.0f + plan.Seed), 0.1f, 2.5f);
            // The roll is out of a hundred, and a high density shrinks it, which makes a hit
            // likelier. At 30, with shares of 20 and 15, it falls to 10 and then to -5, so the
            // second kind grows. Once it is below 0, no later kind can take the tile.
            float roll = static_cast<float>(KUtility::GetRandomHashRange(0, 10'000, x + y * _size)) / 100 / density;
            for (const auto& [entityType, share] : *kinds)
                if (roll >= 0 && (roll -= share) < 0)
                    _naturals[IndexOf(x, y)] = static_cast<std::uint16_t>(entityType);
        }
    // Comes after the rolls, as these things replace what grew by chance. Their tiles must lie on
    // the island, since IndexOf checks no bounds.
    for (const Plan::Thing& thing : plan.Things) {
        _naturals[IndexOf(thing.X, thing.Y)] = static_cast<std::uint16_t>(thing.EntityType);
        _ground[IndexOf(thing.X, thing.Y)] |= CantPlant;
    }
}

std::uint8_t Island::GroundAt(int x, int y) const {
    return x < 0 || y < 0 || x >= _size || y >= _size ? _sea : _ground[IndexOf(x, y)];
}

bool Island::IsWayFree(const WorldPosition& from, const WorldPosition& to) const {
    constexpr float Tile = 200;
    // Looks at least four times per tile length. The added 1 avoids a division by 0 when both
    // places are the same: 500 units give 11 steps, none give 1.
    const int steps = static_cast<int>(std::hypot(to.x - from.x, to.y - from.y) / (Tile / 4)) + 1;
    for (int step = 0; step <= steps; ++step) {
        const float share = static_cast<float>(step) / static_cast<float>(steps);
        const int x = static_cast<int>(std::lerp(from.x, to.x, share) / Tile);
        const int y = static_cast<int>(std::lerp(from.y, to.y, share) / Tile);
        // The bounds must be tested first, as NaturalAt doesn't check them.
        if (x < 0 || y < 0 || x >= _size || y >= _size || NaturalAt(x, y))
            return false;
        if (const Biome ground = BiomeAt(x, y); ground >= Biome::ColdOcean && ground <= Biome::Lake)
            return false;
    }
    return true;
}

Biome Island::BiomeAt(int x, int y) const {
    return static_cast<Biome>(GroundAt(x, y) & 63);
}

std::string Island::ChunkFile(int chunkX, int chunkY) const {
    const int left = chunkX * ChunkSize;
    const int bottom = chunkY * ChunkSize;
    // The ground has a ring of one tile around the chunk, 18 * 18 = 324 bytes, for which GroundAt
    // gives sea beyond the island. Then come 17 * 17 corners, 289 bytes of water and 867 of river,
    // and 16 bytes for each landmark. The chunk itself must lie on the island, as CornerAt checks
    // no bounds.
    std::string file;
    for (int y = -1; y <= ChunkSize; ++y)
        for (int x = -1; x <= ChunkSize; ++x)
            file += static_cast<char>(GroundAt(left + x, bottom + y));
    for (int y = 0; y <= ChunkSize; ++y)
        for (int x = 0; x <= ChunkSize; ++x)
            file += static_cast<char>(CornerAt(left + x, bottom + y).Water);
    for (int y = 0; y <= ChunkSize; ++y)
        for (int x = 0; x <= ChunkSize; ++x)
            for (const std::uint8_t part : CornerAt(left + x, bottom + y).River)
                file += static_cast<char>(part);
    for (const Landmark& landmark : _landmarks)
        if (landmark.X / ChunkSize == chunkX && landmark.Y / ChunkSize == chunkY)
            file += landmark.Bytes;
    return file;
}

std::vector<std::uint8_t> Island::Garden(int chunkX, int chunkY, const IsBuiltOn& isBuiltOn) const {
    std::vector<std::uint8_t> garden;
    for (int y = chunkY * ChunkSize; y < (chunkY + 1) * ChunkSize; ++y)
        for (int x = chunkX * ChunkSize; x < (chunkX + 1) * ChunkSize; ++x)
            if (NaturalAt(x, y) && !(isBuiltOn && isBuiltOn({x, y}))) {
                const std::vector<std::uint8_t> plant = Garden({x, y});
                garden.insert(garden.end(), plant.begin(), plant.end());
            }
    return garden;
}

std::vector<std::uint8_t> Island::Garden(const Point2& tile) const {
    // Six bytes, each number with its low byte first: an x of 300 becomes 44 and 1.
    std::string plant;
    for (const int number : {tile.x, tile.y, NaturalAt(tile.x, tile.y)})
        Append(plant, number);
    return {plant.begin(), plant.end()};
}
}
