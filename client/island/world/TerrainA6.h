#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "core/KSingleton.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "shared/Region.h"

namespace engine {
class Texture;
struct HttpResponse;
}
namespace Messages {
struct AppearNatural;
struct Chunk;
struct DisappearEntityOnTile;
struct GardenDiff;
}
class ChunkData;
class ChunkPool;
class ImmovableBase;
class KSprite;
class TerrainChunk;
class TileObject;

// The ground around the player: it loads the chunks, answers questions about tiles and converts between the spaces of
// the world. The ground is the x-z plane.
//
//   world position    as the servers count, from the corner of the first tile
//   client position   in the scene, whose origin lies where the player appeared, so that numbers stay small and exact
//   tile position     200 units a tile; y counts along z
//   chunk coordinates 16 by 16 tiles a chunk
class TerrainA6 : public KSingleton<TerrainA6> {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Biome = Shared::Region::Biome;

    static constexpr int SingleTileSize = 200;
    static constexpr int NumTilesInChunkX = 16;
    static constexpr int NumTilesInChunkY = 16;
    static constexpr int ChunkWidth = SingleTileSize * NumTilesInChunkX;
    static constexpr int ChunkHeight = SingleTileSize * NumTilesInChunkY;
    static constexpr std::uint8_t CollidableMask = 128;   // nobody walks on such a tile
    static constexpr std::uint8_t NotPlantableMask = 64;  // nothing is planted or placed there
    static constexpr Vec3 TileCenterOffset{100, 0, 100};

    enum class TileMoveType { None, Road, Tiny, Small, Medium, Large };

    TerrainA6();
    ~TerrainA6() override;

    engine::Signal<> CenterChunkChanged;
    engine::Signal<TerrainChunk&> ChunkLoaded;
    engine::Signal<> LoadingChunksFinished;  // after every round of loading

    // All chunks around the player are there. He can start to play.
    bool IsReady() const { return _isReady; }
    // Runs now or as soon as the ground is ready, if its owner still exists then.
    static void OnReady(engine::Component& owner, std::function<void()> action);

    // Where the local player has appeared, in the world. From then on the two spaces differ.
    void SetCorrectionPostion(const Vec2& worldXZ);
    static bool IsPlayerInitialized();

    static Vec3 WorldPositionToClientPosition(const Vec3& world);
    static Vec3 WorldPositionToClientPosition(const Vec2& worldXZ);
    static Vec3 ClientPositionToWorldPosition(const Vec3& client);
    static Vec2 WorldPositionToTilePosition(const Vec3& world);
    static Vec2 ClientPositionToTilePosition(const Vec3& client);
    static Vec3 TilePositionToWorldPosition(const Point2& tile, bool tileCenter);
    static Vec3 TilePositionToWorldPosition(const Vec2& tile, bool tileCenter);
    static Vec3 TilePositionToClientPosition(const Point2& tile, bool tileCenter);
    static Vec3 TilePositionToClientPosition(const Vec2& tile, bool tileCenter);
    static Point2 WorldPositionToChunkCoords(const Vec3& world);
    static Point2 ClientPositionToChunkCoords(const Vec3& client);
    static Point2 TilePositionToChunkCoords(const Point2& worldTile);
    static Vec3 ChunkCoordsToWorldPosition(const Point2& chunk);
    static Vec3 ChunkCoordsToClientPosition(const Vec2& chunk, float height);

    // Null for chunks that are not around the player.
    static TerrainChunk* GetChunkFromWorldPosition(const Vec3& world);
    static TerrainChunk* GetChunkFromTile(const Point2& worldTile);
    static bool IsChunkLoaded(const Vec3& world);

    // The loading of chunks.
    Point2 CenterChunkCoords() const;
    bool IsChunkLoading() const;
    bool IsVisibleChunk(const Point2& coord) const;
    TerrainChunk* GetLoadedChunk(const Point2& coords) const;
    int ChunkCount() const;
    TerrainChunk& GetChunk(int index) const;
    void SetCenterChunk(const Point2& coord);  // without telling the server
    void FinishChunksLoading() { OnLoadingChunksFinished(); }
    void ReloadGrass();
    void LoadAllChunks();  // asks for one after the other, to see whether the whole island can be shown

    // The ground's textures; null where the island has none for that biome.
    static std::shared_ptr<engine::Texture> GetMaskTexture();
    static std::shared_ptr<engine::Texture> GetDamagedPropTexture();
    static std::shared_ptr<engine::Texture> GetTileTextureFromBiome(Biome biome);

    // The bytes of chunk files: a biome with the two marks above.
    static std::uint8_t MaskBiome(Biome biome, bool isCollidable, bool isExcludePlant);
    static bool IsCollidableMasked(std::uint8_t rawByte) { return rawByte & CollidableMask; }
    static bool IsNotPlantableMasked(std::uint8_t rawByte) { return rawByte & NotPlantableMask; }
    static Biome GetUnmaskedBiome(std::uint8_t rawByte) { return static_cast<Biome>(rawByte & 63); }
    static bool IsWater(Biome biome) { return biome >= Biome::ColdOcean && biome <= Biome::Lake; }
    static bool IsDrinkable(Biome biome) { return biome == Biome::River || biome == Biome::Lake; }

    // Questions about places. Without a chunk there, the answer is 255, Invalid, null or 0.
    static std::uint8_t GetRawTileBiome(const Vec3& worldPosition);
    static bool IsCollidableMasked(const Vec3& worldPosition) {
        return GetRawTileBiome(worldPosition) & CollidableMask;
    }
    static Biome GetTileBiome(const Vec3& worldPosition);
    static Biome TilePositionToBiome(const Point2& worldTile);
    static std::uint8_t TilePositionToRawBiome(const Point2& worldTile);
    static TileObject* GetTileObject(const Point2& worldTile);
    static float GetWaterDepth(const Vec3& worldPosition);  // 0 on land, 1 in the deepest water
    static float GetTileMinDepth(const Point2& worldTile);
    static float GetTileMaxDepth(const Point2& worldTile);
    static float GetTileDepth(const Vec2& floatTile, float& floor);  // buildings may lift the tile
    static Vec2 GetWaterFlow(const Vec3& worldPosition);
    static ImmovableBase* GetMoveAffectingObject(const Vec3& worldPosition);
    static TileMoveType GetTileMoveType(const Vec3& worldPosition);
    static bool IsBushWhackableSize(const KSprite& sprite);
    static bool IsBushWhackableSize(const ImmovableBase& immovable);
    static bool IsShakable(const ImmovableBase& immovable);

    static bool HasBiomeInSquareRange(std::span<const Biome> biomes, const Vec3& clientPosition, int tileLength);
    static bool HasNaturalObjectInSquareRange(std::span<const int> entityTypes, const Vec3& clientPosition,
                                              int tileLength);
    // Client positions; zero when there is none.
    Vec3 GetNearestBiome(std::span<const Biome> biomes, const Vec3& clientPosition) const;
    Vec3 GetNearestNaturalObject(std::span<const int> entityTypes, const Vec3& clientPosition) const;

    void OnFirstFrame() override;
    void OnDestroyed() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(TerrainA6)

private:
    // What the ground is made of. Sets for certain islands may leave textures to the default one.
    struct TileSet {
        using Picture = std::shared_ptr<engine::Texture>;
        std::string Name;
        Picture MaskTexture;
        Picture TemperateForestTexture;
        Picture TropicalForestTexture;
        Picture DesertTexture;
        Picture TundraTexture;
        Picture SnowFieldTexture;
        Picture GrasslandTexture;
        Picture PebbleBeachTexture;
        Picture SandBeachTexture;
        Picture ColdOceanTexture;
        Picture WarmOceanTexture;
        Picture LakeTexture;
        Picture SwampMudTexture;
        Picture VolcanicTexture;
        Picture LavaTexture;
        Picture DamagedPropTexture;
        REFLECTED
    };

    void InitChunkPool();
    void ApplyTileSet();
    static std::shared_ptr<engine::Texture> TextureOf(TileSet::Picture TileSet::*texture);
    template <class Matches>
    Vec3 GetNearestTile(const Vec3& clientPosition, Matches matches) const;

    void RequestChunk(const Point2& coord, const std::shared_ptr<ChunkData>& chunkData);
    void OnLoadingChunksFinished();
    void OnPreReconnect();

    void OnChunk(const Messages::Chunk& message);
    void OnGardenDiff(const Messages::GardenDiff& message);
    void OnDisappearEntityOnTile(const Messages::DisappearEntityOnTile& message);
    void OnAppearNatural(const Messages::AppearNatural& message);

    engine::Ref<engine::SceneObject> _terrainChunk;  // the template of all chunks
    TileSet _defaultTileSet;
    std::vector<TileSet> _overrideTileSets;
    const TileSet* _currentTileSet = &_defaultTileSet;

    std::unique_ptr<ChunkPool> _chunkPool;
    bool _playerPositionIntiailized = false;
    std::map<std::pair<int, int>, std::shared_ptr<ChunkData>> _chunkRecords;  // what the server told last of each chunk
    engine::Signal<> _onReady;
    bool _isReady = false;
};
