/*
 * Decides which tiles bear grass and which sprite and tint each gets. Initailize turns the
 * configured distributions into a table by biome, which the static queries then read. The choices
 * come from a ChunkHash and the tile's coordinates rather than from a running random generator, so
 * the order in which tiles are asked does not matter.
 */
#include "world/TerrainGrassHelper.h"

#include <cmath>

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/common.hpp>
#include <glm/gtx/color_space.hpp>

#include "core/Session.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "world/ChunkHash.h"
#include "world/SpriteManager.h"
#include "world/TerrainMeta.h"

using Shared::Region::Biome;

REFLECT(TerrainGrassHelper::GrassDistribution, Biome, Density, MinDepth, MaxDepth, Sprites, Color, RandomHue,
        RandomSaturation, RandomValue)
REFLECT(TerrainGrassHelper::GrassDistributionSet, Name, Distributions)
REFLECT_COMPONENT(TerrainGrassHelper, engine::Component, FIELDS(_defaultGrass, _overrideGrass), CALLS())

void TerrainGrassHelper::OnFirstFrame() {
    Initailize();
    // The island's colour or tile set can differ after a reconnect, so the table is built anew.
    Session::PostReconnect.Add(*this, &TerrainGrassHelper::Initailize);
}

void TerrainGrassHelper::Initailize() {
    _grassInfos.clear();
    for (const GrassDistribution& distribution : _defaultGrass)
        _grassInfos[distribution.Biome] = CreateGrassInfo(distribution);
    // Overrides come after the defaults and replace just the biomes they list. The tile set is
    // tried when no override bears the colour set's name; a set found with no distributions still
    // counts as found.
    if (!OverrideGrass(TerrainMeta::ColorSet))
        OverrideGrass(TerrainMeta::TileSet);
}

bool TerrainGrassHelper::OverrideGrass(std::string_view setName) {
    for (const GrassDistributionSet& set : _overrideGrass)
        if (set.Name == setName) {
            for (const GrassDistribution& distribution : set.Distributions)
                _grassInfos[distribution.Biome] = CreateGrassInfo(distribution);
            return true;
        }
    return false;
}

TerrainGrassHelper::GrassInfo TerrainGrassHelper::CreateGrassInfo(const GrassDistribution& distribution) {
    GrassInfo info{.Distribution = distribution, .BiomeSpriteInfos = {}};
    for (const std::string& name : distribution.Sprites) {
        BiomeSpriteInfo& sprite = info.BiomeSpriteInfos.emplace_back();
        sprite.SpriteNames = {name};
        const SpriteObjectType type = SpriteManager::Instance()->GetSpriteObjectType(name);
        sprite.SetSpriteObjectType(type == SpriteObjectType::Unspecified ? SpriteObjectType::Grass : type);
    }
    const engine::Color& color = distribution.Color;
    info.Hsv = glm::hsvColor(engine::Vec3(color.R, color.G, color.B));
    // The hue is worked out by dividing by the spread between the largest and smallest channel.
    // That is zero for a grey such as the default colour, and the resulting NaN would spoil the
    // tint.
    if (color.R == color.G && color.G == color.B)
        info.Hsv.x = 0;  // a grey has no hue
    return info;
}

const TerrainGrassHelper::GrassInfo* TerrainGrassHelper::Find(Biome biome) {
    const auto& infos = Instance()->_grassInfos;
    const auto found = infos.find(biome);
    return found == infos.end() ? nullptr : &found->second;
}

// Both depth limits are inclusive. A true answer does not promise a sprite, as GetRandomGrass
// still gives null for a distribution without any.
bool TerrainGrassHelper::HasRandomGrass(Biome biome, float depth, int x, int y, const ChunkHash& hash) {
    const GrassInfo* info = Find(biome);
    return info && depth >= info->Distribution.MinDepth && depth <= info->Distribution.MaxDepth &&
           hash.Value(x, y, ChunkHash::GrassLoading, 0) <= info->Distribution.Density;
}

const BiomeSpriteInfo* TerrainGrassHelper::GetRandomGrass(Biome biome, int x, int y, const ChunkHash& hash,
                                                          engine::Color& color) {
    // Set before the early return, so the caller has a defined colour even when the result is
    // null.
    color = {};
    const GrassInfo* info = Find(biome);
    if (!info || info->BiomeSpriteInfos.empty())
        return nullptr;
    // The part number keeps the draws for hue, saturation and value apart on the same tile.
    const auto vary = [&](float value, float most, int part) {
        return value + hash.Range(-most, most, x, y, ChunkHash::GrassColor, part);
    };
    const GrassDistribution& grass = info->Distribution;
    // RandomHue is a share of the full circle: 0.1 allows up to 36 degrees either way.
    const float hue = vary(info->Hsv.x, grass.RandomHue * 360, 0);
    // The hue wraps while the other two are clamped. Since fmod keeps the sign, 360 is added
    // first: -20 becomes 340, and 380 becomes 20.
    const engine::Vec3 rgb = glm::rgbColor(
        engine::Vec3(std::fmod(hue + 360, 360.0f), glm::clamp(vary(info->Hsv.y, grass.RandomSaturation, 1), 0.0f, 1.0f),
                     glm::clamp(vary(info->Hsv.z, grass.RandomValue, 2), 0.0f, 1.0f)));
    color = {rgb.r, rgb.g, rgb.b, grass.Color.A};
    const int count = static_cast<int>(info->BiomeSpriteInfos.size());
    // The pointer leads into _grassInfos and is good until Initailize clears that table.
    return &info->BiomeSpriteInfos[static_cast<std::size_t>(hash.Range(0, count, x, y, ChunkHash::GrassChoose, 0))];
}
