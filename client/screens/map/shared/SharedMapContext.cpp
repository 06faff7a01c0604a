/*
 * Asks the server for an island's explored chunks, paints them into a picture with a fog mask, and
 * keeps the offset and zoom at which it is seen. InitTerrain starts this, and HandleRegionMapInfo
 * ends it with InitFinished. Places on the map come from TileToMapPosition with the zoom in them,
 * while _mapMin and _mapMax are kept without it, so that they hold at any zoom.
 */
#include "map/shared/SharedMapContext.h"

#include <algorithm>

#include "core/BitArray2D.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/types/AssetType.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiRoot.h"
#include "map/FogOfWarCover.h"
#include "map/MapBlock.h"
#include "map/MapContext.h"
#include "map/MapPositionParser.h"
#include "map/indicators/AnnounceBalloon.h"
#include "messages/world/Fog.h"
#include "net/Connections.h"
#include "player/PlayerInfo.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"

using engine::Vec2;

REFLECT_COMPONENT(SharedMapContext, engine::Component,
                  FIELDS(_container, _mapTexture, _sharedMapMaterial, _fogOfSharedMap, _balloonContainer), CALLS())

namespace {
constexpr float Cos45 = 0.70710677f;
constexpr float ZoomMinRatio = 1;
constexpr float ZoomMaxRatio = 3;
}

void SharedMapContext::OnCreate() {
    // The map of the player's own island has the same material with other pictures.
    auto material = std::make_shared<engine::Material>(*_sharedMapMaterial);
    material->Set("_RevealRange", engine::Vec4(-1));
    _sharedMapMaterial = std::move(material);
    _balloonContainer->TileToMapPosition = [this](const Vec2& tile) { return TileToMapPosition(tile); };
    _balloonContainer->TileToHumanePosition = [this](const Vec2& tile) {
        return MapPositionParser::PositionToHumaneTile(TerrainA6::TilePositionToWorldPosition(tile, false),
                                                       _mapSize * TerrainA6::SingleTileSize);
    };
    _balloonContainer->SetWorldmapMode(true);
}

void SharedMapContext::InitTerrain(const std::string& regionId, const Vec2& focus) {
    _focusPoint = focus;
    _askedId = regionId;
    // The picture is still there, so no request goes out. The new focus only widens the range that
    // SetOffset allows.
    if (_regionId == regionId) {
        Include(focus);
        return InitFinished();
    }
    Connections::Frontend()
        .Ask(Messages::GetRegionMapInfo{regionId})
        .On<Messages::RegionMapInfo>(*this, [this](const Messages::RegionMapInfo& message) {
            // Drops a late answer if another island has been asked for since.
            if (message.RegionId == _askedId)
                HandleRegionMapInfo(message);
        });
}

void SharedMapContext::HandleRegionMapInfo(const Messages::RegionMapInfo& message) {
    constexpr int ChunkSize = TerrainA6::NumTilesInChunkX;
    // Returns before _regionId changes, so the old map stays and InitFinished does not fire. A map
    // narrower than one chunk would give a grid without chunks.
    if (message.TileCount.x < ChunkSize || !MapContext::HasInstance())
        return;
    const MapContext& colors = *MapContext::Instance();
    _mapSize = message.TileCount.x;
    _regionId = message.RegionId;
    _balloonContainer->RemoveAnnounceBalloons();  // they stand on another island
    const auto picture = std::make_shared<engine::Texture>(_mapSize, _mapSize);
    picture->Fill(engine::ToPixel(colors.GetBiomeColor(static_cast<std::uint8_t>(TerrainA6::Biome::WarmOcean))));
    BitArray2D visible(_mapSize / ChunkSize, _mapSize / ChunkSize);
    // Needs the new _mapSize, by which TileToMapPosition divides. Starting at the focus keeps it
    // within reach even if its own chunk is still in fog.
    _mapMin = _mapMax = TileToMapPosition(_focusPoint) / _zoomScale;
    for (const MapBlock& block : MapBlock::Unpack(message.DefoggedChunks.Chunks, message.DefoggedChunks.Biomes)) {
        visible.Set(block.Chunk.x, block.Chunk.y, true);
        Include((Vec2(block.Chunk.x, block.Chunk.y) + 0.5f) * static_cast<float>(ChunkSize));
        colors.Paint(block, *picture);
    }
    _fogOfSharedMap->Reset(_mapSize);
    _fogOfSharedMap->SetDefoggedChunks(visible);
    _sharedMapMaterial->Set("_MainTex", picture);
    _sharedMapMaterial->Set("_FogTex", _fogOfSharedMap->Mask());
    _mapTexture->SetMaterial(_sharedMapMaterial);
    InitFinished();
}

void SharedMapContext::Include(const Vec2& tile) {
    const Vec2 place = TileToMapPosition(tile) / _zoomScale;
    _mapMin = glm::min(_mapMin, place);
    _mapMax = glm::max(_mapMax, place);
}

void SharedMapContext::SetOffset(const Vec2& offset) {
    // The offset is minus the place that stands in the middle: with places from -200 to 300 and
    // zoom 2, it may go from -600 to 400.
    _offset = glm::clamp(offset, -_mapMax * _zoomScale, -_mapMin * _zoomScale);
    _container->Place().SetLocalPosition({_offset, 0});
}

void SharedMapContext::Zoom(float zoomDelta, const Vec2& center) {
    const float before = _zoomScale;
    _zoomScale = std::clamp((1 + zoomDelta) * before, ZoomMinRatio, ZoomMaxRatio);
    const Vec2 fixed = engine::ui::TouchRouter::ScreenToLocal(center, UIManager::Instance()->UIRoot()->Place());
    // Uses the clamped zoom, so nothing moves at its limits. From zoom 1 to 2 with offset 0 and
    // the fixed point at 100, the offset becomes (0 - 100) * 2 + 100 = -100, and the place now at
    // 200 is still seen at 100. Near the edge of the range, SetOffset may shift it.
    SetOffset((_offset - fixed) * (_zoomScale / before) + fixed);
    _mapTexture->Place().SetLocalScale(engine::Vec3(_zoomScale));
    _balloonContainer->UpdatePosition();
    ZoomChanged();
}

// Turns the square map by 45 degrees about its middle. At zoom 1, the corner (size, size) gives
// 452.5 for both parts of `flat`, and so (0, 905).
Vec2 SharedMapContext::TileToMapPosition(const Vec2& tile) const {
    const float size = static_cast<float>(_mapSize);
    const Vec2 flat = (tile / size - 0.5f) * (MapUISize * _zoomScale * Cos45);
    return {flat.x - flat.y, flat.x + flat.y};
}

void SharedMapContext::SetPinPoint(const Player::PlayerInfo& info, const Vec2& tile) {
    _balloonContainer->AddAnnounceBalloon(AnnounceType::SharePinPoint, tile, info);
    _balloonContainer->UpdatePosition();
}
