/*
 * Draws the island for both the small map and the world map, with one pixel for each tile.
 * ApplyTerrainMeta sets up picture, fog and zoom for the island's size; then ground comes in
 * through HandleDefoggedChunks or from loaded terrain in OnLateFrame. The ground of each chunk is
 * kept, so a change of land only marks the chunk dirty and a late frame repaints it. Attach
 * switches between the two modes, which differ in size, in offset and in the part of the picture
 * shown. The container stays hidden until the fog cover is first worked off.
 */
#include "map/MapContext.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/Session.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/types/AssetType.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiRoot.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "map/FogOfWarCover.h"
#include "map/MapBlock.h"
#include "map/MapPositionParser.h"
#include "messages/world/Fog.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "ui/UIManager.h"
#include "uikit/PresetColor.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/TerrainMeta.h"

using engine::Vec2;

REFLECT_COMPONENT(MapContext, engine::Component,
                  FIELDS(_container, _mapTexture, _worldMaterial, _posLabel, _worldmapPosLabelOffset,
                         _minimapPosLabelOffset, _biomeColors, _landmarkColor, _scoopColor),
                  CALLS())

namespace {
constexpr float Diagonal = 0.70710677f;
constexpr int ChunkSize = TerrainA6::NumTilesInChunkX;
constexpr int MinimapPicture = 300;  // units along each edge of what the minimap has ready
constexpr int MetersPerTile = 2;
constexpr float ZoomMinRatio = 0.5f;
constexpr float ZoomMaxBaseRatio = 3;
constexpr float BaseZoomScaleMapSize = 512;  // tiles of an island that is zoomed by 1 at first
constexpr float RevealReach = 10;            // tiles around the player that he sees at any time

// The map is tinted where somebody owns the land; white where nobody does.
engine::Color TintOf(const EstateInfo& estate) {
    using Shared::Estate::OwnerType;
    const Messages::EstateLicense& license = estate.License();
    const bool isOwn = estate.IsLocalPlayers();
    if (license.Type == OwnerType::Player)
        return isOwn ? PresetColor::PlayerEstateArea : PresetColor::EstateArea;
    const bool isWarphole = license.Type == OwnerType::ClanWarphole;
    // A warphole without a protection time stays untinted. Leaving here also ensures that the time
    // read below is there.
    if (license.Type != OwnerType::ClanEstate && !(isWarphole && license.ProtectedUntil))
        return {};
    if (isWarphole && Connections::Frontend().GetPredictedServerTime() > *license.ProtectedUntil)
        return PresetColor::EnemyEstateArea;
    return isOwn ? PresetColor::PlayerClanTerritory : PresetColor::ClanTerritory;
}
}

void MapContext::OnFirstFrame() {
    // ApplyTerrainMeta resets the cover, so it has to be there before the call below.
    _fowCover = &Object().GetOrAdd<FogOfWarCover>();
    _mapTexture->BeforeRender.Add(*this, &MapContext::BeforeRender);
    _container->SetActive(false);
    ApplyTerrainMeta();
    Session::PostReconnect.Add(*this, &MapContext::ApplyTerrainMeta);
    EstateSystem::Instance().LandChanged.Add(*this, &MapContext::RefreshChunk);
}

void MapContext::ApplyTerrainMeta() {
    // At least 1, as other methods divide by the size.
    const int sizeBefore = std::exchange(_mapSize, std::max(TerrainMeta::TileCount, 1));
    // An island of 1024 tiles starts at zoom 2 and may reach 6; one of 128 starts at the least
    // zoom, 0.5, and may reach 0.75.
    const float ratio = static_cast<float>(_mapSize) / BaseZoomScaleMapSize;
    if (_mapSize != sizeBefore)  // else the player's own zoom stays
        _zoomScale = std::max(ratio, ZoomMinRatio);
    _zoomMaxRatio = std::max({ZoomMinRatio, ratio, ratio * ZoomMaxBaseRatio});
    RecalcMapTextureSize();
    RefreshMapScale();

    _dirtyChunk.Resize(TerrainMeta::ChunkCount, TerrainMeta::ChunkCount);
    _hasDirtyChunk = false;
    // An empty list means that the ground of that chunk is not known yet; UpdateLoadedChunks and
    // PaintDirtyChunks go by this.
    _biomes.assign(static_cast<std::size_t>(TerrainMeta::ChunkCount * TerrainMeta::ChunkCount), {});
    if (!_picture || _picture->Width() != _mapSize)
        _picture = std::make_shared<engine::Texture>(_mapSize, _mapSize);
    _picture->Fill(engine::ToPixel(GetBiomeColor(static_cast<std::uint8_t>(TerrainA6::Biome::WarmOcean))));
    _fowCover->Reset(_mapSize);
    _worldMaterial->Set("_MainTex", _picture);
    _worldMaterial->Set("_FogTex", _fowCover->Mask());
    _mapTexture->SetMaterial(_worldMaterial);
    // The chunks are asked for last, when picture and cover are ready to take the answer.
    Session::AddOnReady(*this, &MapContext::AskForChunks);
}

void MapContext::AskForChunks() {
    Connections::Frontend().Send(Messages::GetDefoggedChunks{});
}

void MapContext::Attach(bool worldMapMode, engine::SceneObject& parent) {
    _isWorldMapMode = worldMapMode;
    RecalcMapTextureSize();
    Object().SetParent(&parent, false);
    Place().SetLocalPosition(engine::Vec3(0));
    Place().SetLocalScale(engine::Vec3(1));
    engine::Broadcast(Object(), "ParentHasChanged");
    // The figures stand below the small map, which ends there: its frame draws them.
    auto* frame = parent.GetInParent<engine::ui::Panel>();
    while (frame && frame->IsClipping())
        frame = frame->PanelAbove();
    for (auto* part : _posLabel->Object().GetAllInChildren<engine::ui::Widget>(true))
        part->SetDrawPanel(frame);
    RefreshMapPosition();
    RefreshMapScale();
    Attached();
}

bool MapContext::IsLoadingCompleted() const {
    return _fowCover && _fowCover->IsDefoggingCompleted();
}

void MapContext::ShowPosLabel(bool isShown) {
    // Only the alpha changes, so the label goes on being placed and PosLabelPlace stays current
    // while it is hidden.
    _posLabel->SetAlpha(isShown ? 1 : 0);
}

Vec2 MapContext::PosLabelPlace() const {
    return Vec2(_posLabel->Place().LocalPosition());
}

void MapContext::RecalcMapTextureSize() {
    _mapUISize =
        _isWorldMapMode ? WorldMapSize : static_cast<int>(static_cast<float>(_mapSize * MetersPerTile) / MeterPerPixel);
    const int size = _isWorldMapMode ? WorldMapSize : MinimapPicture;
    _mapTexture->SetDimensions(size, size);
    // The small map shows a cut-out: if the whole island takes 1200 units, 300 / 1200 is a quarter
    // of the picture along each edge.
    const float share =
        _isWorldMapMode ? 1 : static_cast<float>(MinimapPicture) / static_cast<float>(std::max(_mapUISize, 1));
    _mapTexture->SetTextureRect({0, 0, share, share});
}

void MapContext::RefreshMapPosition() {
    // On the small map the two offsets cancel: the picture's widget stays where it is, and
    // OnLateFrame moves the cut-out instead. Whatever else hangs in the container follows the
    // offset.
    _container->Place().SetLocalPosition({_offset, 0});
    _mapTexture->Place().SetLocalPosition({_isWorldMapMode ? Vec2(0) : -_offset, 0});
}

void MapContext::RefreshMapScale() {
    _mapTexture->Place().SetLocalScale(engine::Vec3(CurrentZoomScale()));
    ScaleChanged();
}

// Measures the tile from the middle of the island and turns it by 45 degrees. With 1000 units for
// the island, the far corner is (500, 500) before the turn and about (0, 707) after it, so the
// square stands on its corner.
Vec2 MapContext::TileToMapPosition(const Vec2& tile, bool applyScale) const {
    const auto size = static_cast<float>(std::max(_mapSize, 1));
    const Vec2 place = (tile / size - 0.5f) * static_cast<float>(_mapUISize) * (applyScale ? CurrentZoomScale() : 1);
    return Vec2(place.x - place.y, place.x + place.y) * Diagonal;
}

// Undoes TileToMapPosition backwards: the scale goes first, then the turn, then the shift from the
// middle. The two have to change together.
Vec2 MapContext::ScreenPosToTilePos(const Vec2& pixels) const {
    const Vec2 place =
        engine::ui::TouchRouter::ScreenToLocal(pixels, _container->Place()) / _mapTexture->Place().LocalScale().x;
    const Vec2 turned = Vec2(place.x + place.y, place.y - place.x) * Diagonal;
    return (turned / static_cast<float>(_mapUISize) + 0.5f) * static_cast<float>(_mapSize);
}

float MapContext::RelativeZoomScale() const {
    // A current scale of 2 on 1024 tiles gives 1, the same as 1 on 512, so islands of different
    // sizes can be compared.
    return BaseZoomScaleMapSize * CurrentZoomScale() / static_cast<float>(std::max(_mapSize, 1));
}

void MapContext::ZoomForWarp() {
    // The scale comes first, because the offset that brings a tile to the middle depends on it.
    Scale(ZoomMinRatio);
    FocusToTilePostion(_playerTile);
}

void MapContext::Scale(float scale) {
    _zoomScale = std::clamp(scale, ZoomMinRatio, _zoomMaxRatio);
    RefreshMapScale();
}

void MapContext::Zoom(float zoomDelta, const Vec2& center) {
    const float before = _zoomScale;
    Scale((zoomDelta + 1) * before);
    const Vec2 fixed = engine::ui::TouchRouter::ScreenToLocal(center, Object().Parent()->Place());
    // Keeps the point at the given centre in place: along one axis, offset 100 with the fixed
    // point at 20 and a zoom from 1 to 2 gives 80 * 2 + 20 = 180. The ratio uses the zoom after
    // clamping, so at a limit the map does not slide.
    Focus((_offset - fixed) * (_zoomScale / before) + fixed);
}

void MapContext::Focus(const Vec2& offset) {
    _offset = offset;
    if (_isWorldMapMode) {
        // A tenth of the screen may lie beyond the corners of the island.
        const Vec2 screen(UIManager::ScreenWidth(), UIManager::ScreenHeight());
        // Half the diagonal of the map, which is the way from its middle to a corner. If that is
        // 1000 and the screen is 1600 wide, the offset may go 1000 - 800 + 160 = 360 to either
        // side.
        const float corner = Diagonal * WorldMapSize * _zoomScale;
        const Vec2 most = glm::max(Vec2(0), corner - screen * 0.5f) + screen * 0.1f;
        _offset = glm::clamp(offset, -most, most);
    }
    RefreshMapPosition();
}

void MapContext::FocusToTilePostion(const Vec2& tile) {
    Focus(-TileToMapPosition(tile, true));
}

void MapContext::OnLateFrame() {
    if (!PlayerBehavior::LocalPlayer || !TerrainA6::IsPlayerInitialized())
        return;
    if (!_container->OwnActive() && IsLoadingCompleted())
        _container->SetActive(true);
    // Taken before the steps below, since the focus, the cut-out and the label read it; so does
    // BeforeRender.
    _playerTile = TerrainA6::ClientPositionToTilePosition(PlayerBehavior::LocalPlayer->CurrentPosition());
    if (!_isWorldMapMode) {
        FocusToTilePostion(_playerTile);
        engine::Rect shown = _mapTexture->TextureRect();
        const Vec2 middle = _playerTile / static_cast<float>(_mapSize);
        // The cut-out is not clamped: near the edge of the island it may start below 0 or end
        // above 1, and the player stays in its middle.
        shown.X = middle.x - shown.Width / 2;
        shown.Y = middle.y - shown.Height / 2;
        _mapTexture->SetTextureRect(shown);
    }
    UpdatePosLabel();
    // Loaded ground is marked dirty here, ahead of the painting, and so appears in the same frame.
    UpdateLoadedChunks();
    if (std::exchange(_hasDirtyChunk, false))
        PaintDirtyChunks();
}

void MapContext::UpdatePosLabel() {
    const Point2 position = MapPositionParser::Round(
        MapPositionParser::PositionToHumaneTile(TerrainA6::TilePositionToWorldPosition(_playerTile, false)));
    // The text is made anew only when the rounded position changes. The flag lets the first one
    // through, even if it equals the initial value.
    if (!_isPositionShown || position != _humanePosition) {
        _isPositionShown = true;
        _humanePosition = position;
        _posLabel->SetText(MapPositionParser::GetPositionText(position));
    }
    const Vec2& offset = _isWorldMapMode ? _worldmapPosLabelOffset : _minimapPosLabelOffset;
    _posLabel->Place().SetLocalPosition({TileToMapPosition(_playerTile, true) + offset, 0});
}

engine::Color MapContext::GetBiomeColor(std::uint8_t maskedBiome) const {
    // The two tests come before the table, so a tile that meets either does not get its biome's
    // colour. A value past the end of the table is black.
    if (TerrainA6::IsCollidableMasked(maskedBiome))
        return _landmarkColor;
    if (TerrainA6::IsNotPlantableMasked(maskedBiome))
        return _scoopColor;
    return maskedBiome < _biomeColors.size() ? _biomeColors[maskedBiome] : engine::Color{0, 0, 0, 1};
}

engine::Color MapContext::GetTileColor(std::uint8_t maskedBiome, const Point2& tile) const {
    engine::Color color = GetBiomeColor(maskedBiome);
    if (const auto estate = EstateSystem::GetEstateInfo(tile)) {
        // Multiplying keeps the differences of the ground visible under the tint, and white
        // changes nothing.
        const engine::Color tint = TintOf(*estate);
        color = {color.R * tint.R, color.G * tint.G, color.B * tint.B, color.A};
    }
    return color;
}

std::vector<std::uint8_t>* MapContext::BiomesOf(const Point2& chunk) {
    const int count = _dirtyChunk.Width();
    const bool isInside = chunk.x >= 0 && chunk.y >= 0 && chunk.x < count && chunk.y < count;
    // Null beyond the edge of the island. The rows follow one another: with 32 chunks along an
    // edge, chunk (3, 2) is entry 3 + 2 * 32 = 67.
    return isInside ? &_biomes[static_cast<std::size_t>(chunk.x + chunk.y * count)] : nullptr;
}

void MapContext::RefreshChunk(const Point2& chunk) {
    // The painting waits for OnLateFrame, so several changes to a chunk within a frame cost one
    // repaint.
    _dirtyChunk.Set(chunk.x, chunk.y, true);
    _hasDirtyChunk = true;
}

// The ground around the player is there before the server tells of it.
void MapContext::UpdateLoadedChunks() {
    const TerrainA6* terrain = TerrainA6::HasInstance() ? TerrainA6::Instance() : nullptr;
    for (int i = 0; terrain && i < terrain->ChunkCount(); ++i) {
        const TerrainChunk& chunk = terrain->GetChunk(i);
        auto* biomes = BiomesOf(chunk.Coord());
        // Ground that is already known stays as it is. The list is filled by appending, so it has
        // to be empty at this point.
        if (chunk.LoadingStatus() != TerrainChunk::TerrainChunkLoadingStatus::Loaded || !biomes || !biomes->empty())
            continue;
        for (int y = 0; y < ChunkSize; ++y)
            for (int x = 0; x < ChunkSize; ++x)
                biomes->push_back(chunk.GetRawTileBiome(x, y));
        RefreshChunk(chunk.Coord());
    }
}

void MapContext::PaintDirtyChunks() {
    for (int chunkY = 0; chunkY < _dirtyChunk.Height(); ++chunkY) {
        for (int chunkX = 0; chunkX < _dirtyChunk.Width(); ++chunkX) {
            const auto& biomes = *BiomesOf({chunkX, chunkY});
            // A dirty chunk whose ground is unknown keeps its mark for a later pass.
            if (biomes.empty() || !_dirtyChunk.Get(chunkX, chunkY))
                continue;
            _dirtyChunk.Set(chunkX, chunkY, false);
            for (std::size_t i = 0; i < biomes.size(); ++i) {
                // With 16 tiles in a row, entry 35 is column 3 of row 2. The last chunks may reach
                // beyond the picture, hence the test below.
                const int x = chunkX * ChunkSize + static_cast<int>(i) % ChunkSize;
                const int y = chunkY * ChunkSize + static_cast<int>(i) / ChunkSize;
                if (x < _mapSize && y < _mapSize)
                    _picture->Set(x, y, engine::ToPixel(GetTileColor(biomes[i], {x, y})));
            }
        }
    }
}

void MapContext::HandleDefoggedChunks(std::span<const ChunkPoint> chunks, std::span<const std::uint8_t> biomes) {
    // ApplyTerrainMeta makes the picture; what comes before that is dropped.
    if (!_picture)
        return;
    BitArray2D defogged(TerrainMeta::ChunkCount, TerrainMeta::ChunkCount);
    for (const MapBlock& block : MapBlock::Unpack(chunks, biomes)) {
        auto* known = BiomesOf(block.Chunk);
        if (!known)
            continue;
        defogged.Set(block.Chunk.x, block.Chunk.y, true);
        // Paints at once and without the tint of estates. It includes the border tiles, which the
        // kept ground leaves out but the soft rim of the fog lets through.
        Paint(block, *_picture);
        known->clear();
        for (int y = 0; y < ChunkSize; ++y)
            for (int x = 0; x < ChunkSize; ++x)
                known->push_back(block.At(x, y));
    }
    _fowCover->SetDefoggedChunks(defogged);
    EstateSystem::Instance().UpdateEstateInfos();  // whose land it is lies over the new ground
}

void MapContext::Paint(const MapBlock& block, engine::Texture& picture) const {
    for (int y = -1; y <= ChunkSize; ++y)
        for (int x = -1; x <= ChunkSize; ++x) {
            const Point2 tile = block.Chunk * ChunkSize + Point2(x, y);
            // The border of a chunk at the edge of the island falls outside the picture.
            if (tile.x >= 0 && tile.y >= 0 && tile.x < picture.Width() && tile.y < picture.Height())
                picture.Set(tile.x, tile.y, engine::ToPixel(GetBiomeColor(block.At(x, y))));
        }
}

void MapContext::BeforeRender(engine::MaterialValues& values) const {
    // The range is given in fractions of the island: on 200 tiles, a player at (100, 50) gets
    // (0.45, 0.2) to (0.55, 0.3).
    const Vec2 low = _playerTile - RevealReach, high = _playerTile + RevealReach;
    values.Set("_RevealRange", engine::Vec4(low, high) / static_cast<float>(_mapSize));
}
