// What stands on the tiles of a chunk: natural objects and landmarks.

#include <cmath>

#include <glm/common.hpp>

#include "assets/AssetBundleManager.h"
#include "core/StringExtensions.h"
#include "engine/documents/Document.h"
#include "engine/routines/Routine.h"
#include "world/BiomeSpriteInfo.h"
#include "world/Firefly.h"
#include "world/KSprite.h"
#include "world/KSpritePool.h"
#include "world/NaturalObject.h"
#include "world/PrefabSettings.h"
#include "world/StaticObjectChunk.h"
#include "world/StaticObjectPool.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/TerrainDataHelper.h"
#include "world/TerrainMeta.h"

using engine::Vec2;
using engine::Vec3;
using TerrainData::LandmarkInfo;
using TerrainData::NaturalInfo;

namespace {

// The length is checked first because the subtraction is unsigned: for a name of 3 letters, 3 - 7
// would wrap to a huge start and substr would throw.
bool IsTemplate(std::string_view name) {
    constexpr std::string_view Ending = ".prefab";
    return name.size() >= Ending.size() &&
           Utils::Extensions::EqualsIgnoreCase(name.substr(name.size() - Ending.size()), Ending);
}
}

engine::Routine TerrainChunk::LoadNaturals() {
    constexpr std::size_t AtOnce = 10;
    _worldSpritePool->ResetSprites();
    _grassSpritePool->ResetSprites();
    // The list changes when the server takes things away meanwhile.
    for (std::size_t i = 0; i < _data->Naturals.size(); ++i) {
        AddNaturalEntity(_data->Naturals[i]);
        // Gives way after every tenth entry, so 25 of them are spread over three frames.
        if ((i + 1) % AtOnce == 0)
            co_await engine::NextFrame();
    }
}

// A tile that already has a natural object keeps it. A template gives false even when it was asked
// for, since its object may come later.
bool TerrainChunk::AddNaturalEntity(const NaturalInfo& natural) {
    const Point2 tile = FromWorldTile({natural.X, natural.Y});
    const TileObject* object = _staticObjectChunk->GetTileObject(tile);
    const BiomeSpriteInfo* info = TerrainDataHelper::IsNaturalObject(natural.EntityType)
                                      ? TerrainDataHelper::GetBiomeSpriteInfo(natural.EntityType)
                                      : nullptr;
    if (!object || !info || object->NaturalObject())
        return false;
    const std::string name = RandomNaturaleName(*info, tile);
    if (name.empty())
        return false;
    if (IsTemplate(name)) {
        AddNaturalPrefab(natural.EntityType, name, tile);
        return false;
    }
    AddNaturalSprite(name, *info, tile);
    return true;
}

std::string TerrainChunk::RandomNaturaleName(const BiomeSpriteInfo& info, const Point2& tile) const {
    const int count = static_cast<int>(info.SpriteNames.size());
    if (count == 0)
        return {};
    // The pick rests on the chunk's hash, the tile and the type, not on the order of loading. It
    // is used as an index unchecked and so has to stay below count: 3 names allow 0 to 2.
    const int choice = _chunkHash->Range(0, count, tile.x, tile.y, ChunkHash::NaturalName, info.EntityType);
    return info.SpriteNames[static_cast<std::size_t>(choice)];
}

// Puts a sprite on a tile and records it there, in the grass slot for grass and puddles, otherwise
// as the tile's natural object. A missing tile or an unspecified type is ruled out before a sprite
// is taken from a pool, so none is taken in vain.
KSprite* TerrainChunk::AddNaturalSprite(const std::string& spriteName, const BiomeSpriteInfo& spriteInfo,
                                        const Point2& tile) {
    TileObject* object = _staticObjectChunk->GetTileObject(tile);
    const SpriteObjectType type = spriteInfo.SpriteObjectType();
    if (!object || type == SpriteObjectType::Unspecified)
        return nullptr;
    const bool isGrass = type == SpriteObjectType::Grass || type == SpriteObjectType::Puddle;
    KSprite& sprite = (isGrass ? _grassSpritePool : _worldSpritePool)->GetNextKSprite();
    SetSpriteTransformParams(sprite, tile.x, tile.y, spriteInfo.EntityType);
    sprite.SetSpriteByName(type, spriteName, spriteInfo.Additive, spriteInfo.Particle);
    if (isGrass) {
        SetFirefly(sprite.Object(), tile);
        object->SetGrassSprite(&sprite);
        return &sprite;
    }
    // Comes after SetSpriteByName, because FillShrubCollisionToGrid looks at the type and size of
    // the sprite. The entity id is left empty here; UpdateEntityId can bring one later.
    if (NaturalSpriteObject* natural = sprite.NaturalObject()) {
        natural->SetEntity({}, static_cast<std::uint16_t>(spriteInfo.EntityType), ToWorldTile(tile));
        object->SetNaturalObject(natural);
        FillShrubCollisionToGrid(tile, natural);
    }
    RemoveGrass(tile);
    return &sprite;
}

// Some tufts of grass have fireflies.
void TerrainChunk::SetFirefly(engine::SceneObject& sprite, const Point2& tile) const {
    constexpr float Share = 0.05f;
    // A value of 0.03 gets a firefly, 0.05 does not. Sprites are reused, so one that had a firefly
    // before has it switched off.
    if (GetHashValue(ChunkHash::FireFly, tile.x, tile.y, 0) < Share)
        sprite.GetOrAdd<Firefly>().SetEnabled(true);
    else if (auto* firefly = sprite.Get<Firefly>())
        firefly->SetEnabled(false);
}

void TerrainChunk::SetSpriteTransformParams(KSprite& sprite, int tileX, int tileY, int entityType) const {
    const auto value = [&](ChunkHash::Category category) { return GetHashValue(category, tileX, tileY, entityType); };
    constexpr float Room = 0.4f;  // of the tile
    // Keeps the sprite near the middle: a value of 0 puts it at 0.3 of the tile, 0.5 at the centre
    // and 1 at 0.7. On tile 5 a value of 0.75 gives 5.6 tile sizes.
    const auto along = [&](int tile, ChunkHash::Category category) {
        return (static_cast<float>(tile) + 0.5f + (value(category) - 0.5f) * Room) * TerrainA6::SingleTileSize;
    };
    Vec2 position(along(tileX, ChunkHash::SpriteX), along(tileY, ChunkHash::SpriteY));
    // No two rows lie at the same distance from the camera, which would make their sprites flicker.
    position += position.y * 0.0625f * 0.01f;
    sprite.SetTransformParams(value(ChunkHash::NaturalScale), value(ChunkHash::NaturalYaw), position,
                              value(ChunkHash::NaturalBrightness));
}

// One from the pool, at once; else a new one, as soon as its template is there and unless the chunk has changed by
// then.
void TerrainChunk::RequestObject(const std::string& name, std::function<void(engine::SceneObject&)> place) {
    // With a pooled object `place` runs before this method returns, so callers must be ready for
    // it at once.
    if (engine::SceneObject* pooled = StaticObjectPool::Instance()->RequestObject(name))
        return place(*pooled);
    // If no template comes back, `place` is not called at all.
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, name, [this, version = _version, place = std::move(place)](const auto& pattern) {
            if (pattern && _version == version)
                place(pattern->Build(&_staticObjectChunk->Object()));
        });
}

void TerrainChunk::AddNaturalPrefab(int entityType, const std::string& name, const Point2& tile) {
    RequestObject(name, [=, this](engine::SceneObject& object) {
        const Point2 worldTile = ToWorldTile(tile);
        // The version only tells of a new chunk, not of an object removed from the same one, so
        // the record is asked again. If the type no longer fits, the object goes to the pool under
        // its name, even when it was newly built.
        if (_data->NaturalAt(worldTile.x, worldTile.y) == entityType)
            SetNaturalPrefab(object, entityType, tile, name);
        else
            StaticObjectPool::Instance()->ReturnObject(name, object);  // it has gone meanwhile
    });
}

void TerrainChunk::SetNaturalPrefab(engine::SceneObject& object, int entityType, const Point2& tile,
                                    const std::string& poolName) {
    auto& natural = object.GetOrAdd<NaturalPrefabObject>();
    natural.SetEntity({}, static_cast<std::uint16_t>(entityType), ToWorldTile(tile));
    natural.PoolName = poolName;

    float yaw = 0;
    Vec3 offset(0);
    if (const auto* settings = object.Get<PrefabSettings>()) {
        const auto value = [&](ChunkHash::Category category, int key) {
            return GetHashValue(category, tile.x, tile.y, key);
        };
        // 0 adds no turn, 1 allows any angle, and more gives that many even steps: with 4 and a
        // turn of 0.6, trunc(2.4) / 4 is 0.5, so 180 degrees; with 1 it would be 216. The key is
        // 0, so the turn does not depend on the type.
        if (settings->RandomYaw >= 1) {
            const float turn = value(ChunkHash::NaturalYaw, 0);
            const auto steps = static_cast<float>(settings->RandomYaw);
            yaw = 360 * (settings->RandomYaw == 1 ? turn : std::trunc(turn * steps) / steps);
        }
        // Both limits have to be above 0, otherwise the scale stays as it is. Between 0.8 and 1.2
        // a value of 0.25 gives 0.9.
        if (settings->MinSizeRatio > 0 && settings->MaxSizeRatio > 0)
            object.Place().SetLocalScale(Vec3(
                glm::mix(settings->MinSizeRatio, settings->MaxSizeRatio, value(ChunkHash::NaturalScale, entityType))));
        if (settings->MinHeight > 0 && settings->MaxHeight > 0)
            offset.y = glm::mix(settings->MinHeight, settings->MaxHeight, value(ChunkHash::NaturalHeight, entityType));
        if (settings->HasRandomColor())
            natural.SetThreeColor(settings->GetRandomColor(value(ChunkHash::NaturalColor, entityType)));
    }
    _staticObjectChunk->AttachObject(tile, object, true, offset, engine::FromEulerAngles({0, yaw, 0}));
    RemoveGrass(tile);
    // Used unchecked, as AddNaturalEntity found this tile before it asked for the object.
    _staticObjectChunk->GetTileObject(tile)->SetNaturalObject(&natural);
}

// An object of the same type stays untouched, and InvalidEntityType just clears the tile. For
// templates the record must already hold the new type, because AddNaturalPrefab compares against
// it before placing.
void TerrainChunk::OnReceivedNaturals(std::span<const NaturalInfo> naturals) {
    for (const NaturalInfo& natural : naturals) {
        const Point2 tile = FromWorldTile({natural.X, natural.Y});
        const TileObject* object = _staticObjectChunk->GetTileObject(tile);
        if (!object || (object->NaturalObject() && object->NaturalObject()->EntityType == natural.EntityType))
            continue;
        RemoveNatural(tile);
        if (natural.EntityType != TerrainDataHelper::InvalidEntityType)
            AddNaturalEntity(natural);
    }
}

void TerrainChunk::UpdateEntityId(const Point2& worldTile, const std::string& entityId) {
    const TileObject* object = _staticObjectChunk->GetTileObject(FromWorldTile(worldTile));
    if (ImmovableBase* immovable = object ? object->GetImmovable() : nullptr)
        immovable->UpdateEntityId(entityId);
}

void TerrainChunk::RemoveNatural(const Point2& tile) {
    TileObject* object = _staticObjectChunk->GetTileObject(tile);
    const NaturalObject* natural = object ? object->NaturalObject() : nullptr;
    if (!natural)
        return;
    // The tile lets go of the object first; the collision grid is then refilled from the tiles
    // around, which would otherwise write the same shrub back.
    object->RemoveNatural(false);
    RemoveFromCollisionGrid(*natural, true);
}

void TerrainChunk::FillShrubCollisionToGrid(const Point2& tile, NaturalObject* natural) {
    const auto* shrub = dynamic_cast<NaturalSpriteObject*>(natural);
    if (!shrub || !shrub->KSprite || shrub->KSprite->SpriteObjectType != SpriteObjectType::Shrub)
        return;
    constexpr Point2 GridPatterns[] = {{0, 0}, {0, 1}, {1, 0}, {-1, 1}, {1, -1}};
    // The offsets are ordered so that the first few fit each size. Size 3 at (5, 5) covers (5, 5),
    // (5, 6) and (6, 5); size 4 adds (4, 6) and (6, 4); size 0 covers nothing.
    constexpr std::size_t Covered[] = {0, 1, 1, 3, 5};  // of these, by the size of the shrub
    for (const Point2& offset :
         std::span(GridPatterns).first(Covered[static_cast<std::size_t>(shrub->KSprite->SpriteColliderSize)])) {
        const Point2 cell = tile + offset;
        // A cell beyond the edge falls back on the nearest tile of this chunk: from (0, 5), the
        // offset (-1, 1) lands on (0, 6). Where shrubs overlap, the last one written holds the
        // cell.
        const int x = std::clamp(cell.x, 0, TerrainA6::NumTilesInChunkX - 1),
                  y = std::clamp(cell.y, 0, TerrainA6::NumTilesInChunkX - 1);
        _moveAffectingCollisionGrid[static_cast<std::size_t>(x + y * TerrainA6::NumTilesInChunkX)] = natural;
    }
}

void TerrainChunk::FillRoadCollisionToGrid(const Point2& tile, ImmovableBase& road) {
    const int x = std::clamp(tile.x, 0, TerrainA6::NumTilesInChunkX - 1),
              y = std::clamp(tile.y, 0, TerrainA6::NumTilesInChunkX - 1);
    _moveAffectingCollisionGrid[static_cast<std::size_t>(x + y * TerrainA6::NumTilesInChunkX)] = &road;
}

void TerrainChunk::RemoveFromCollisionGrid(const ImmovableBase& obj, bool updatePartial) {
    for (auto& cell : _moveAffectingCollisionGrid)
        if (cell.Get() == &obj)
            cell = nullptr;
    // Each offset goes one tile at most, so shrubs at (5, 5) and (7, 3) can meet at (6, 4), but
    // none further apart than two.
    constexpr int Reach = 2;  // of two shrubs that cover the same tile
    if (updatePartial)
        FillShrubCollisionsAround(FromWorldTile(obj.WorldTile), Reach);
}

// A reach of 2 looks at 25 tiles. Those without a tile object, as beyond the edge, are passed
// over.
void TerrainChunk::FillShrubCollisionsAround(const Point2& tile, int reach) {
    for (int y = tile.y - reach; y <= tile.y + reach; ++y)
        for (int x = tile.x - reach; x <= tile.x + reach; ++x)
            if (const TileObject* object = _staticObjectChunk->GetTileObject({x, y}))
                FillShrubCollisionToGrid({x, y}, object->NaturalObject());
}

void TerrainChunk::LoadLandmarks() {
    for (const LandmarkInfo& landmark : _data->Landmarks) {
        const std::string* name = TerrainMeta::GetLandmarkPrefab(landmark.Id);
        // Those that are seen from afar stand there already.
        if (!name || TerrainMeta::IsGlobalLandmark(landmark.Id))
            continue;
        // The entry and the name are copied, since the callback may run after this loop is over.
        RequestObject(*name,
                      [=, this, name = *name](engine::SceneObject& object) { SetLandmark(object, landmark, name); });
    }
}

void TerrainChunk::SetLandmark(engine::SceneObject& object, const LandmarkInfo& info, const std::string& poolName) {
    const Point2 tile = FromWorldTile({info.X, info.Y});
    TileObject* tileObject = _staticObjectChunk->GetTileObject(tile);
    if (!tileObject)
        return StaticObjectPool::Instance()->ReturnObject(poolName, object);
    // Rotate counts in steps of two degrees: 45 turns the landmark by 90.
    _staticObjectChunk->AttachObject(tile, object, true, Vec3(info.OffsetX, info.OffsetY, info.OffsetZ),
                                     engine::FromEulerAngles({0, static_cast<float>(info.Rotate) * 2, 0}));
    tileObject->SetLandmarkObject(&object, poolName);
}
