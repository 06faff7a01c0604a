/*
 * Keeps one reusable chunk of ground and answers what lies on its tiles: biome, water depth and
 * flow, and what affects movement. Init builds the children and pools once. Load then takes a
 * chunk's record, derives the water tables and the ground mesh from it at once, and leaves
 * naturals and grass to a routine that runs over several frames. Reset belongs between two Loads,
 * since it stops that routine and outdates requests still on their way.
 */
#include "world/TerrainChunk.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>

#include "core/Maths.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/routines/Routine.h"
#include "world/GroundMesh.h"
#include "world/ImmovableBase.h"
#include "world/KSpritePool.h"
#include "world/RoadGrid.h"
#include "world/SpriteManager.h"
#include "world/StaticObjectChunk.h"
#include "world/TerrainA6.h"
#include "world/TerrainWater.h"
#include "world/WallJointGrid.h"
#include "world/WaterChunk.h"

using engine::Vec2;
using engine::Vec3;
using Shared::Region::Biome;

REFLECT_COMPONENT(TerrainChunk, engine::Component, FIELDS(), CALLS())

namespace {
constexpr int Tiles = TerrainA6::NumTilesInChunkX;
constexpr float TileSize = TerrainA6::SingleTileSize;
constexpr float ChunkSize = TerrainA6::ChunkWidth;
}

TerrainChunk::TerrainChunk() = default;
TerrainChunk::~TerrainChunk() = default;

bool TerrainChunk::IsInside(const Point2& tile) {
    return tile.x >= 0 && tile.y >= 0 && tile.x < Tiles && tile.y < Tiles;
}

// The chunk's object lies in its middle, its children at the corner of the first tile.
engine::SceneObject& TerrainChunk::MakeChild(const char* name) {
    engine::SceneObject& child = Object().Owner().Create(name, &Object());
    child.Place().SetLocalPosition({-ChunkSize / 2, 0, -ChunkSize / 2});
    return child;
}

// RoadGrid is given the object of the static chunk, so that child has to exist first. The water
// chunks may be null, and the loading methods check for that.
void TerrainChunk::Init(WaterChunk* oceanChunk, WaterChunk* lakeChunk, WaterChunk* riverChunk) {
    _grassSpritePool = &MakeChild("Grass").AddComponent<KSpritePool>();
    _grassSpritePool->Init(false);
    _worldSpritePool = &MakeChild("Natural").AddComponent<KSpritePool>();
    _worldSpritePool->Init(true);
    _staticObjectChunk = &MakeChild("StaticObjects").AddComponent<::StaticObjectChunk>();
    _roadGrid = &Object().AddComponent<::RoadGrid>();
    _roadGrid->Init(*this, _staticObjectChunk->Object());
    _wallJointGrid = std::make_unique<::WallJointGrid>(*this);

    auto& renderer = Object().GetOrAdd<engine::MeshRenderer>();
    renderer.Shape = std::make_shared<engine::Mesh>();
    _ground = std::make_unique<GroundMesh>(renderer.Shape, renderer.OwnMaterial());

    SpriteManager::Instance()->SpriteCollectionLoaded.Add(*this, [this] {
        _grassSpritePool->CheckLoaded();
        _worldSpritePool->CheckLoaded();
        FillShrubCollisionsAround({Tiles / 2, Tiles / 2}, Tiles / 2);  // only now their sizes are known
    });
    _oceanChunk = oceanChunk;
    _lakeChunk = lakeChunk;
    _riverChunk = riverChunk;
}

// The order matters: the position is set before the water surfaces are shown at
// Place().Position(), and _data before all that reads it. The water depths must be ready before
// the routine starts, because grass is chosen by them.
void TerrainChunk::Load(const Point2& coord, std::shared_ptr<ChunkData> chunkData) {
    _coord = coord;
    _chunkHash.emplace(coord.y, coord.x);
    _chunkTileOffset = coord * Tiles;
    _loadingStatus = TerrainChunkLoadingStatus::Loading;
    constexpr float AboveTheSea = 0.1f;
    Place().SetLocalPosition(TerrainA6::ChunkCoordsToClientPosition(coord.ToVector2(), AboveTheSea) +
                             Vec3(ChunkSize / 2, 0, ChunkSize / 2));
    _data = std::move(chunkData);
    FillTileWaterData();
    _ground->GenerateTileMesh(_data->Biomes);
    Object().SetActive(true);
    LoadLandmarks();
    LoadRiverData();
    LoadWaterTiles();
    StartRoutine(LoadTileObjects());
}

// Needs an earlier Load, since it copies the record that is there. The depth and flow tables
// follow the new water at once, but HasRiver keeps its answer, and grass that already stands is
// left alone until ReloadGrass.
void TerrainChunk::LoadTiles(const std::array<std::uint8_t, ChunkData::BiomesLength>& biomes,
                             std::optional<WaterData> water, std::optional<RiverData> river) {
    auto data = std::make_shared<ChunkData>(*_data);  // others may show the same record
    data->Biomes = biomes;
    data->WaterData = std::move(water);
    data->RiverData = std::move(river);
    _data = std::move(data);
    FillTileWaterData();
    _ground->GenerateTileMesh(_data->Biomes);
}

// Naturals go first for two reasons: LoadNaturals resets the grass pool too, and a tree or shrub
// marks its tile when placed, so that LoadGrass leaves it bare.
engine::Routine TerrainChunk::LoadTileObjects() {
    co_await LoadNaturals();
    co_await LoadGrass();
    _loadingStatus = TerrainChunkLoadingStatus::Loaded;
}

void TerrainChunk::Reset() {
    // Template requests compare this number when they come back, so raising it drops those made
    // for the former chunk.
    ++_version;
    _coord = {};
    StopAllRoutines();
    _loadingStatus = TerrainChunkLoadingStatus::Unloaded;
    _staticObjectChunk->ResetAllTiles();
    _moveAffectingCollisionGrid.fill({});
    _roadGrid->ClearRoad();
    _wallJointGrid->ClearAllJoints();
}

// Water is kept for the corners of tiles, so neighbouring tiles share values and the depth has no
// steps between them. With 16 tiles, corner x = 4 reads the record at 0.25 and corner 16 at 1. The
// deepest of ocean, scaled lake and river wins.
void TerrainChunk::FillTileWaterData() {
    const auto& water = _data->WaterData;
    const auto& river = _data->RiverData;
    for (int y = 0; y < Corners; ++y)
        for (int x = 0; x < Corners; ++x) {
            const Vec2 uv = Vec2(x, y) / static_cast<float>(Tiles);
            float depth = 0;
            if (water)
                depth = std::max(water->GetWaterDepth(uv, true),
                                 water->GetWaterDepth(uv, false) * TerrainWater::Rules.LakeMaxDepth);
            const float riverDepth = river ? TerrainWater::Rules.RiverDepthCurve.At(river->GetRiverDepth(uv)) : 0;
            const auto corner = static_cast<std::size_t>(x + y * Corners);
            _tileWaterDepth[corner] = std::max(depth, riverDepth);
            // A depth above 0 means that there is a river record, so it is only read then.
            _tileWaterFlow[corner] = riverDepth > 0 ? river->GetRiverFlow(uv) : Vec2(0);
        }
}

void TerrainChunk::LoadRiverData() {
    std::array<bool, RiverData::Tiles> tiles;
    const auto mask = _data->RiverData ? _data->RiverData->CreateRiverMask(tiles) : std::nullopt;
    // Set before the early return, so HasRiver also answers in scenes without a river surface.
    _hasRiver = mask.has_value();
    if (!_riverChunk)
        return;
    if (mask)
        _riverChunk->Show(Place().Position(), tiles, mask->MaskColors);
    else
        _riverChunk->Object().SetActive(false);
}

void TerrainChunk::LoadWaterTiles() {
    const RiverData* river = _data->RiverData ? &*_data->RiverData : nullptr;
    for (const bool isOcean : {true, false}) {
        WaterChunk* chunk = isOcean ? _oceanChunk : _lakeChunk;
        if (!chunk)
            continue;
        // Not initialised here: it is read only when CreateWaterMask gives a mask, otherwise the
        // surface is hidden.
        std::array<bool, WaterData::Tiles> tiles;
        const auto mask = _data->WaterData ? _data->WaterData->CreateWaterMask(tiles, isOcean, river,
                                                                               isOcean ? Place().Position() : Vec3(0))
                                           : std::nullopt;
        if (mask)
            chunk->Show(Place().Position(), tiles, mask->MaskColors);
        else
            chunk->Object().SetActive(false);
    }
}

Vec3 TerrainChunk::LocalTileToWorldPosition(int x, int y, bool tileCenter) const {
    return TerrainA6::TilePositionToWorldPosition(Point2(x, y) + _coord * Tiles, tileCenter);
}

Point2 TerrainChunk::TileUnder(const Vec3& worldPosition) const {
    // Rounds down rather than towards zero: a point 0.3 tiles before the chunk's edge gives -1,
    // which IsInside rejects, where a plain cast would give tile 0. World z becomes the tile's y.
    const auto tile = [](float position, int chunk) {
        return static_cast<int>(std::floor((position - static_cast<float>(chunk) * ChunkSize) / TileSize));
    };
    return {tile(worldPosition.x, _coord.x), tile(worldPosition.z, _coord.y)};
}

// Biomes starts one tile before the chunk in both directions, hence the + 1: tile (0, 0) is at
// index 1 + NumTilesInBiomes.
std::uint8_t TerrainChunk::GetRawTileBiome(int x, int y) const {
    constexpr std::uint8_t Missing = 255;
    return _data && IsInside({x, y})
               ? _data->Biomes[static_cast<std::size_t>(x + 1 + (y + 1) * ChunkData::NumTilesInBiomes)]
               : Missing;
}
std::uint8_t TerrainChunk::GetRawTileBiome(const Vec3& worldPosition) const {
    const Point2 tile = TileUnder(worldPosition);
    return GetRawTileBiome(tile.x, tile.y);
}

Biome TerrainChunk::GetTileBiome(int x, int y) const {
    return _data && IsInside({x, y}) ? TerrainA6::GetUnmaskedBiome(GetRawTileBiome(x, y)) : Biome::Invalid;
}
Biome TerrainChunk::GetTileBiome(const Vec3& worldPosition) const {
    const Point2 tile = TileUnder(worldPosition);
    return GetTileBiome(tile.x, tile.y);
}

// Zeros are written first, so callers can use the depths unchecked outside the chunk. The
// neighbour along x is the next entry, the one along y lies Corners entries further.
void TerrainChunk::GetTileWaterDepth(int tileX, int tileY, float& d00, float& d10, float& d01, float& d11) const {
    d00 = d10 = d01 = d11 = 0;
    if (!IsInside({tileX, tileY}))
        return;
    const auto corner = static_cast<std::size_t>(tileX + tileY * Corners);
    d00 = _tileWaterDepth[corner];
    d10 = _tileWaterDepth[corner + 1];
    d01 = _tileWaterDepth[corner + Corners];
    d11 = _tileWaterDepth[corner + Corners + 1];
}

float TerrainChunk::GetTileWaterDepth(int tileX, int tileY, float offsetX, float offsetY) const {
    float d00, d10, d01, d11;
    GetTileWaterDepth(tileX, tileY, d00, d10, d01, d11);
    return TerrainWater::GetDepth(offsetX, offsetY, d00, d10, d01, d11);
}

// The distance from the tile's first corner, divided by the tile size, gives offsets from 0 to 1
// for blending the four corner depths; a point a quarter of the way along gives 0.25.
float TerrainChunk::GetTileWaterDepth(const Vec3& worldPosition) const {
    const Point2 tile = TileUnder(worldPosition);
    const Vec3 offset = (worldPosition - LocalTileToWorldPosition(tile.x, tile.y, false)) / TileSize;
    return GetTileWaterDepth(tile.x, tile.y, offset.x, offset.z);
}

float TerrainChunk::GetTileMinDepth(int tileX, int tileY) const {
    float d00, d10, d01, d11;
    GetTileWaterDepth(tileX, tileY, d00, d10, d01, d11);
    return std::min({d00, d10, d01, d11});
}

float TerrainChunk::GetTileMaxDepth(int tileX, int tileY) const {
    float d00, d10, d01, d11;
    GetTileWaterDepth(tileX, tileY, d00, d10, d01, d11);
    return std::max({d00, d10, d01, d11});
}

// Blends the corners along z, then along x, and brings the result back to length 1. Midway between
// (1, 0) and (0, 1) the blend is (0.5, 0.5), which becomes about (0.71, 0.71). The bounds check is
// needed here because the table is indexed directly.
Vec2 TerrainChunk::GetTileWaterFlow(const Vec3& worldPosition) const {
    const Point2 tile = TileUnder(worldPosition);
    if (!IsInside(tile))
        return Vec2(0);
    const Vec3 offset = (worldPosition - LocalTileToWorldPosition(tile.x, tile.y, false)) / TileSize;
    const Vec2* corner = &_tileWaterFlow[static_cast<std::size_t>(tile.x + tile.y * Corners)];
    const Vec2 left = glm::mix(corner[0], corner[Corners], offset.z);
    const Vec2 right = glm::mix(corner[1], corner[Corners + 1], offset.z);
    return Utils::Maths::Normalized(glm::mix(left, right, offset.x));
}

float TerrainChunk::GetHashValue(ChunkHash::Category category, int tileX, int tileY, int offset) const {
    return _chunkHash ? _chunkHash->Value(tileX, tileY, category, offset) : 0;
}

ImmovableBase* TerrainChunk::GetMoveAffectingObject(const Vec3& worldPosition) const {
    const Point2 tile = TileUnder(worldPosition);
    return IsInside(tile) ? _moveAffectingCollisionGrid[static_cast<std::size_t>(tile.x + tile.y * Tiles)] : nullptr;
}
