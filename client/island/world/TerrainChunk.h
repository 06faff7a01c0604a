#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "shared/Region.h"
#include "world/ChunkData.h"
#include "world/ChunkHash.h"
#include "world/TileObject.h"

struct BiomeSpriteInfo;
class GroundMesh;
class KSprite;
class KSpritePool;
class RoadGrid;
class StaticObjectChunk;
class WallJointGrid;
class WaterChunk;

// One chunk of the ground, 16 by 16 tiles, with all that stands and grows there. Nine of them are used over and over as
// the player moves on. Tiles are counted within the chunk unless they are called world tiles.
class TerrainChunk : public engine::Component {
public:
    enum class TerrainChunkLoadingStatus { Unloaded, Loading, Loaded };

    TerrainChunk();
    ~TerrainChunk() override;

    // Once. A scene without such water has none of them.
    void Init(WaterChunk* oceanChunk, WaterChunk* lakeChunk, WaterChunk* riverChunk);

    // Shows a chunk. What grows there follows over the next frames.
    void Load(const Point2& coord, std::shared_ptr<ChunkData> chunkData);
    void Reset();
    // Gives the chunk that is shown another ground; waters keep their surface.
    void LoadTiles(const std::array<std::uint8_t, ChunkData::BiomesLength>& biomes, std::optional<WaterData> water,
                   std::optional<RiverData> river);

    const Point2& Coord() const { return _coord; }
    const Point2& ChunkTileOffset() const { return _chunkTileOffset; }  // the world tile of the first tile
    TerrainChunkLoadingStatus LoadingStatus() const { return _loadingStatus; }
    bool IsLoading() const { return _loadingStatus == TerrainChunkLoadingStatus::Loading; }
    bool HasRiver() const { return _hasRiver; }
    ::StaticObjectChunk& StaticObjectChunk() const { return *_staticObjectChunk; }
    ::RoadGrid& RoadGrid() const { return *_roadGrid; }
    ::WallJointGrid& WallJointGrid() const { return *_wallJointGrid; }

    Point2 FromWorldTile(const Point2& worldTile) const { return worldTile - _chunkTileOffset; }
    Point2 ToWorldTile(const Point2& tile) const { return tile + _chunkTileOffset; }
    engine::Vec3 LocalTileToWorldPosition(int x, int y, bool tileCenter) const;
    Point2 TileUnder(const engine::Vec3& worldPosition) const;

    // With the marks that TerrainA6 tells of; 255 outside the chunk.
    std::uint8_t GetRawTileBiome(int x, int y) const;
    std::uint8_t GetRawTileBiome(const engine::Vec3& worldPosition) const;
    Shared::Region::Biome GetTileBiome(int x, int y) const;  // Invalid outside the chunk
    Shared::Region::Biome GetTileBiome(const engine::Vec3& worldPosition) const;

    // Depths of the water go from 0 to 1; the first digit counts along x. 0 outside the chunk.
    void GetTileWaterDepth(int tileX, int tileY, float& d00, float& d10, float& d01, float& d11) const;
    float GetTileWaterDepth(int tileX, int tileY, float offsetX, float offsetY) const;
    float GetTileWaterDepth(const engine::Vec3& worldPosition) const;
    float GetTileMinDepth(int tileX, int tileY) const;
    float GetTileMaxDepth(int tileX, int tileY) const;
    engine::Vec2 GetTileWaterFlow(const engine::Vec3& worldPosition) const;  // of length 1, or zero

    float GetHashValue(ChunkHash::Category category, int tileX, int tileY, int offset) const;

    // What the server tells of single tiles later on.
    void OnReceivedNaturals(std::span<const TerrainData::NaturalInfo> naturals);
    void UpdateEntityId(const Point2& worldTile, const std::string& entityId);
    void RemoveNatural(const Point2& tile);

    // How a sprite varies on its tile. Also for what players plant.
    void SetSpriteTransformParams(KSprite& sprite, int tileX, int tileY, int entityType) const;

    void RemoveGrass(const Point2& tile);  // for good
    void ReloadGrass();

    // What slows down or speeds up who walks there: a shrub or a road. Null for open ground.
    ImmovableBase* GetMoveAffectingObject(const engine::Vec3& worldPosition) const;
    void FillRoadCollisionToGrid(const Point2& tile, ImmovableBase& road);
    // `updatePartial` lets its neighbours take over what it covered.
    void RemoveFromCollisionGrid(const ImmovableBase& obj, bool updatePartial);

    REFLECTED_COMPONENT(TerrainChunk)

private:
    static constexpr int Corners = ChunkData::NumTilesInWater;

    static bool IsInside(const Point2& tile);
    engine::SceneObject& MakeChild(const char* name);
    engine::Routine LoadTileObjects();

    void FillTileWaterData();
    void LoadWaterTiles();
    void LoadRiverData();

    // Natural objects and landmarks.
    engine::Routine LoadNaturals();
    bool AddNaturalEntity(const TerrainData::NaturalInfo& natural);
    std::string RandomNaturaleName(const BiomeSpriteInfo& info, const Point2& tile) const;
    KSprite* AddNaturalSprite(const std::string& spriteName, const BiomeSpriteInfo& spriteInfo, const Point2& tile);
    void SetFirefly(engine::SceneObject& sprite, const Point2& tile) const;
    void AddNaturalPrefab(int entityType, const std::string& name, const Point2& tile);
    void SetNaturalPrefab(engine::SceneObject& object, int entityType, const Point2& tile, const std::string& poolName);
    void LoadLandmarks();
    void SetLandmark(engine::SceneObject& object, const TerrainData::LandmarkInfo& info, const std::string& poolName);
    void RequestObject(const std::string& name, std::function<void(engine::SceneObject&)> place);

    engine::Routine LoadGrass();
    bool AddGrass(std::uint8_t rawBiome, int x, int y);

    void FillShrubCollisionToGrid(const Point2& tile, NaturalObject* natural);
    void FillShrubCollisionsAround(const Point2& tile, int reach);

    Point2 _coord;
    Point2 _chunkTileOffset;
    TerrainChunkLoadingStatus _loadingStatus = TerrainChunkLoadingStatus::Unloaded;
    int _version = 0;  // what was asked for under another one comes too late
    std::shared_ptr<ChunkData> _data;
    std::optional<ChunkHash> _chunkHash;
    bool _hasRiver = false;

    std::unique_ptr<GroundMesh> _ground;
    engine::Ref<WaterChunk> _oceanChunk;
    engine::Ref<WaterChunk> _lakeChunk;
    engine::Ref<WaterChunk> _riverChunk;
    KSpritePool* _grassSpritePool = nullptr;  // of own children
    KSpritePool* _worldSpritePool = nullptr;
    ::StaticObjectChunk* _staticObjectChunk = nullptr;
    ::RoadGrid* _roadGrid = nullptr;
    std::unique_ptr<::WallJointGrid> _wallJointGrid;

    std::array<float, Corners * Corners> _tileWaterDepth{};
    std::array<engine::Vec2, Corners * Corners> _tileWaterFlow{};
    std::array<engine::Ref<ImmovableBase>, 256> _moveAffectingCollisionGrid;
};
