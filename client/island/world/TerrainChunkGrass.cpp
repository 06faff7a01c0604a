// The grass of a chunk. It is only there for the eye: the servers know nothing of it.

#include "engine/routines/Routine.h"
#include "world/BiomeSpriteInfo.h"
#include "world/KSprite.h"
#include "world/KSpritePool.h"
#include "world/StaticObjectChunk.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/TerrainGrassHelper.h"

// Handles one row of tiles per frame. A second run may overlap the first, since AddGrass passes
// over tiles that have grass.
engine::Routine TerrainChunk::LoadGrass() {
    for (int y = 0; y < TerrainA6::NumTilesInChunkY; ++y) {
        for (int x = 0; x < TerrainA6::NumTilesInChunkX; ++x)
            AddGrass(GetRawTileBiome(x, y), x, y);
        co_await engine::NextFrame();
    }
}

// The tile must lie inside the chunk, as its object is used unchecked. The shallowest corner
// stands for the water depth, so a shore tile with one dry corner counts as depth 0.
bool TerrainChunk::AddGrass(std::uint8_t rawBiome, int x, int y) {
    TileObject& tile = *_staticObjectChunk->GetTileObject({x, y});
    // A puddle takes the place of grass.
    if (TerrainA6::IsNotPlantableMasked(rawBiome) || tile.IsGrassRemoved || tile.GrassSprite())
        return false;
    const auto biome = TerrainA6::GetUnmaskedBiome(rawBiome);
    if (!TerrainGrassHelper::HasRandomGrass(biome, GetTileMinDepth(x, y), x, y, *_chunkHash))
        return false;
    engine::Color color;
    const BiomeSpriteInfo* info = TerrainGrassHelper::GetRandomGrass(biome, x, y, *_chunkHash, color);
    if (!info)
        return false;
    KSprite* sprite = AddNaturalSprite(RandomNaturaleName(*info, {x, y}), *info, {x, y});
    if (sprite && info->SpriteObjectType() == SpriteObjectType::Grass)
        sprite->SetTint(color);
    return true;
}

void TerrainChunk::RemoveGrass(const Point2& tile) {
    TileObject* object = _staticObjectChunk->GetTileObject(tile);
    if (!object)
        return;
    // Set even where no grass stands yet: naturals are placed before the grass, and this keeps
    // LoadGrass off their tiles.
    object->IsGrassRemoved = true;
    if (KSprite* grass = object->GrassSprite()) {
        object->SetGrassSprite(nullptr);
        _grassSpritePool->ReleaseKSprite(*grass);
    }
}

// Does nothing until the first loading is done. Only sprites of type Grass are given back; a
// puddle stays and keeps its tile occupied, and tiles with IsGrassRemoved stay bare, so the new
// run fills just the rest.
void TerrainChunk::ReloadGrass() {
    if (_loadingStatus != TerrainChunkLoadingStatus::Loaded)
        return;
    for (int y = 0; y < TerrainA6::NumTilesInChunkY; ++y)
        for (int x = 0; x < TerrainA6::NumTilesInChunkX; ++x) {
            TileObject& tile = *_staticObjectChunk->GetTileObject({x, y});
            KSprite* grass = tile.GrassSprite();
            if (!grass || grass->SpriteObjectType != SpriteObjectType::Grass)
                continue;
            tile.SetGrassSprite(nullptr);
            _grassSpritePool->ReleaseKSprite(*grass);
        }
    StartRoutine(LoadGrass());
}
