/*
 * Keeps the chunks around the player loaded and in step with the server. A Chunk message brings
 * the natural objects, RequestChunk fetches the chunk's file, and once that is read into the same
 * record, the pool loads the chunk. Later changes go both to the record and to the chunk if it is
 * loaded. OnFrame moves the pool along with the viewer, forgets records that are out of sight and
 * notices when a round of loading ends; the first such end makes the terrain ready. Nothing moves
 * until the pool exists and SetCorrectionPostion has been called.
 */
#include "world/TerrainA6.h"

#include <cmath>
#include <optional>
#include <stdexcept>

#include "core/Question.h"
#include "core/Session.h"
#include "core/WorldPosition.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "engine/types/AssetType.h"
#include "messages/world/Chunk.h"
#include "net/Connections.h"
#include "world/ChunkData.h"
#include "world/ChunkPool.h"
#include "world/Lake.h"
#include "world/Ocean.h"
#include "world/River.h"
#include "world/StaticObjectChunk.h"
#include "world/TerrainChunk.h"
#include "world/TerrainMeta.h"
#include "world/Viewer.h"

using engine::Concat;
using engine::Vec2;
using engine::Vec3;
using Utils::Question;

REFLECT(TerrainA6::TileSet, Name, MaskTexture, TemperateForestTexture, TropicalForestTexture, DesertTexture,
        TundraTexture, SnowFieldTexture, GrasslandTexture, PebbleBeachTexture, SandBeachTexture, ColdOceanTexture,
        WarmOceanTexture, LakeTexture, SwampMudTexture, VolcanicTexture, LavaTexture, DamagedPropTexture)
REFLECT_COMPONENT(TerrainA6, engine::Component, FIELDS(_terrainChunk, _defaultTileSet, _overrideTileSets), CALLS())

namespace {
// An empty optional differs from every Id, so the first position always sets the origin.
std::optional<std::string> originIsland;  // on which the scene's origin lies
}

// Both are defined here because the header only declares ChunkPool, and unique_ptr needs the
// complete type to destroy it.
TerrainA6::TerrainA6() = default;
TerrainA6::~TerrainA6() = default;

void TerrainA6::OnFirstFrame() {
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::Chunk>(*this, &TerrainA6::OnChunk);
    frontend.On<Messages::GardenDiff>(*this, &TerrainA6::OnGardenDiff);
    frontend.On<Messages::DisappearEntityOnTile>(*this, &TerrainA6::OnDisappearEntityOnTile);
    frontend.On<Messages::AppearNatural>(*this, &TerrainA6::OnAppearNatural);
    InitChunkPool();
    ApplyTileSet();
    Session::PreReconnect.Add(*this, &TerrainA6::OnPreReconnect);
    // Chosen anew after a reconnect, since the choice depends on what TerrainMeta holds by then.
    Session::PostReconnect.Add(*this, &TerrainA6::ApplyTileSet);
}

void TerrainA6::InitChunkPool() {
    constexpr int Size = 9, Range = 1;
    _chunkPool = std::make_unique<ChunkPool>(Size, Range, _terrainChunk.Get(), Object());
    // The pool knows nothing of the signal; this passes each loaded chunk on to its listeners.
    _chunkPool->ChunkLoaded = [this](TerrainChunk& chunk) { ChunkLoaded(chunk); };
    Ocean* ocean = Ocean::FindOcean();
    Lake* lake = Lake::FindLake();
    River* river = River::FindRiver();
    // The waters are initialized with the number of chunks first, because the loop below then
    // takes one water chunk from each of them for every ground chunk, by the same index. A scene
    // may lack any of the three waters; its chunks then get null.
    const int count = _chunkPool->Count();
    for (WaterBase* water :
         {static_cast<WaterBase*>(ocean), static_cast<WaterBase*>(lake), static_cast<WaterBase*>(river)})
        if (water)
            water->Init(count);
    const auto of = [](const WaterBase* water, int index) { return water ? water->GetWaterChunk(index) : nullptr; };
    for (int i = 0; i < count; ++i)
        _chunkPool->GetChunk(i).Init(of(ocean, i), of(lake, i), of(river, i));
}

namespace {
// An island that names no set has that of its waters, or their banks would shine through murky water.
bool IsOfIsland(const std::string& tileSet) {
    return TerrainMeta::TileSet.empty() ? tileSet == TerrainMeta::RiverType || tileSet == TerrainMeta::LakeType
                                        : tileSet == TerrainMeta::TileSet;
}
}

void TerrainA6::ApplyTileSet() {
    _currentTileSet = &_defaultTileSet;
    for (const TileSet& set : _overrideTileSets)
        if (IsOfIsland(set.Name)) {
            // The first match wins. The pointer leads into _overrideTileSets, so that vector must
            // not grow or be replaced without choosing again.
            _currentTileSet = &set;
            break;
        }
}

void TerrainA6::SetCorrectionPostion(const Vec2& worldXZ) {
    _playerPositionIntiailized = true;
    // The origin moves only when the island changes. Appearing again on the same one keeps it, or
    // objects already placed in the scene would be off.
    if (originIsland != Session::Region.Id) {
        // Rounds down to a tile's corner, so that tile borders stay at multiples of 200 in the
        // scene too: 1234.5 becomes 1200, and -50 becomes -200.
        const auto corner = [](float position) { return std::floor(position / SingleTileSize) * SingleTileSize; };
        WorldPosition::SceneOrigin = {corner(worldXZ.x), 0, corner(worldXZ.y)};
        originIsland = Session::Region.Id;
    }
    // The position may come before OnFirstFrame has made the pool.
    if (_chunkPool)
        _chunkPool->SetCenterChunkCoords(WorldPositionToChunkCoords({worldXZ.x, 0, worldXZ.y}));
}

void TerrainA6::LoadAllChunks() {
    constexpr int Most = 32, Step = 3, SeaAround = 5;
    const Viewer* viewer = Viewer::Current();
    if (!IsPlayerInitialized() || !viewer)
        return;
    const int count = std::min(Most, TerrainMeta::ChunkCount);
    for (int x = 1; x <= count; x += Step)
        for (int y = 1; y <= count; y += Step)
            _chunkPool->SetCenterChunkCoords({std::min(x, count - 2), std::min(y, count - 2)});
    // Back to where the viewer is, after the tour of the island.
    _chunkPool->SetCenterChunkCoords(ClientPositionToChunkCoords(viewer->CurrentPosition()));
    // Surrounds the island with five rows of border chunks. With 32 chunks a side, both
    // coordinates run from -5 to 36, and those with both within 0 to 31 are left out.
    for (int x = -SeaAround; x < count + SeaAround; ++x)
        for (int y = -SeaAround; y < count + SeaAround; ++y)
            if (x < 0 || y < 0 || x >= count || y >= count)
                _chunkPool->Load({x, y}, ChunkData::GetBorderChunk());
}

bool TerrainA6::IsPlayerInitialized() {
    // Static and checked first, so that it can be asked before there is a terrain.
    if (!HasInstance())
        return false;
    const TerrainA6& terrain = *Instance();
    return terrain._chunkPool && terrain._playerPositionIntiailized;
}

void TerrainA6::OnReady(engine::Component& owner, std::function<void()> action) {
    TerrainA6* terrain = Instance();
    // Without a terrain the action is dropped, not kept for a later one.
    if (!terrain)
        return;
    if (terrain->_isReady)
        action();
    else
        terrain->_onReady.Add(owner, std::move(action));
}

void TerrainA6::OnFrame() {
    const Viewer* viewer = Viewer::Current();
    if (!IsPlayerInitialized() || !viewer)
        return;
    // Read before the update, so that loading which ends during it shows below as a change from
    // true to false.
    const bool wasLoading = _chunkPool->IsLoadingChunks();
    if (_chunkPool->UpdateChunks(viewer->CurrentPosition() + viewer->GroundNeededAhead())) {
        // Dropping a record also cancels the use of a file still on its way, because the request
        // holds only a weak pointer to it.
        std::erase_if(_chunkRecords, [this](const auto& record) {
            return !IsVisibleChunk({record.first.first, record.first.second});
        });
        CenterChunkChanged();
    }
    if (wasLoading && !_chunkPool->IsLoadingChunks())
        OnLoadingChunksFinished();
}

void TerrainA6::OnLoadingChunksFinished() {
    // The flag is set before the actions run, so an OnReady called from within one of them runs at
    // once instead of joining the list that is cleared next. OnPreReconnect resets the flag, and
    // the next finished round then counts as the first again.
    if (!std::exchange(_isReady, true)) {
        _onReady();
        _onReady.Clear();
    }
    LoadingChunksFinished();
}

void TerrainA6::OnDestroyed() {
    if (!Used)
        return;
    // Both outlive this component, so they are put back for the next terrain, which then chooses
    // its own origin.
    WorldPosition::SceneOrigin = Vec3(0);
    originIsland.reset();
}

// What lies on the island already, such as fences and coloured tiles, keeps its place: so does the scene's origin.
void TerrainA6::OnPreReconnect() {
    // Makes IsPlayerInitialized false, so OnFrame does nothing until SetCorrectionPostion is
    // called again.
    _playerPositionIntiailized = false;
    _isReady = false;
    _chunkPool->Reset();
    _chunkRecords.clear();
}

void TerrainA6::OnChunk(const Messages::Chunk& message) {
    const Point2 coord = message._Chunk;
    auto chunkData = std::make_shared<ChunkData>();
    chunkData->Naturals = TerrainData::NaturalInfo::FromBytes(message.Garden);
    // Stored before the request, which keeps no strong pointer: without this entry the record
    // would be gone when OnChunk returns. It also lets a GardenDiff find the record while the file
    // is on its way.
    _chunkRecords[{coord.x, coord.y}] = chunkData;
    RequestChunk(coord, chunkData);
}

// Only the map keeps the record until its file is there: it goes when the server tells something newer, when the chunk
// is out of sight and when the connection is lost.
void TerrainA6::RequestChunk(const Point2& coord, const std::shared_ptr<ChunkData>& chunkData) {
    const std::string url =
        Concat(Session::GatewayUrl, "/terrains/", Session::Region.TerrainId, '/', coord.x, ',', coord.y);
    const std::weak_ptr wanted = chunkData;
    const auto read = [wanted](const engine::HttpResponse& response) {
        const auto data = wanted.lock();
        const std::string& file = response.Body;
        // Leaves quietly in two cases: the record is no longer wanted, or the file was read into
        // it. Only a file that can't be read goes on to the log and the exception.
        if (!data || data->LoadFromBytes({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()}))
            return;
        std::string headers;
        for (const engine::HttpHeader& header : response.Headers)
            headers += Concat(header.Name, ": ", header.Value, '\n');
        engine::Log::Error(
            Concat("Request Chunk Error: ", response.Message, " (", response.Status, ")\nHeaders:", headers));
        throw std::runtime_error("no chunk file");
    };
    const auto take = [this, coord, wanted](const Question& question) {
        // Locked again, because the record may have gone between reading the file and this call.
        if (const auto data = wanted.lock(); data && question.Result() == Question::Outcome::Read)
            _chunkPool->Load(coord, data);
    };
    Question::Ask(url, read, take, {.Request = {.Owner = this}, .MustExist = true, .NeverEnds = true});
}

void TerrainA6::OnGardenDiff(const Messages::GardenDiff& message) {
    const Point2 coord = message.Chunk;
    const auto changes = TerrainData::NaturalInfo::FromBytes(message._GardenDiff);
    // The chunk may still be on its way.
    if (const auto record = _chunkRecords.find({coord.x, coord.y}); record != _chunkRecords.end())
        record->second->ChangeNaturals(changes);
    // A loaded chunk has taken its data already, so it is told separately.
    if (TerrainChunk* chunk = GetLoadedChunk(coord))
        chunk->OnReceivedNaturals(changes);
}

void TerrainA6::OnDisappearEntityOnTile(const Messages::DisappearEntityOnTile& message) {
    const Point2 coord = TilePositionToChunkCoords(message.Tile);
    // Only the place is filled in; the other fields keep their defaults, and so the entry stands
    // for a tile with nothing natural on it.
    const TerrainData::NaturalInfo gone{.X = static_cast<std::uint16_t>(message.Tile.x),
                                        .Y = static_cast<std::uint16_t>(message.Tile.y)};
    if (const auto record = _chunkRecords.find({coord.x, coord.y}); record != _chunkRecords.end())
        record->second->ChangeNaturals({&gone, 1});
    TerrainChunk* chunk = GetLoadedChunk(coord);
    const Point2 tile = chunk ? chunk->FromWorldTile(message.Tile) : Point2();
    TileObject* object = chunk ? chunk->StaticObjectChunk().GetTileObject(tile) : nullptr;
    // Null when the chunk isn't loaded or the tile lies outside it; the record has been changed by
    // then all the same.
    if (!object)
        return;
    // Natural objects are removed through the chunk, anything else directly from its tile.
    if (object->NaturalObject())
        chunk->RemoveNatural(tile);
    else
        object->RemoveImmovable(false);
}

void TerrainA6::OnAppearNatural(const Messages::AppearNatural& message) {
    TerrainChunk* chunk = GetChunkFromTile(message.Tile);
    if (chunk && !chunk->IsLoading())
        chunk->UpdateEntityId(message.Tile, message.EntityId);
}

Point2 TerrainA6::CenterChunkCoords() const {
    // (-1, -1) stands for no centre as long as there is no pool.
    return _chunkPool ? _chunkPool->CenterChunkCoords() : Point2(-1, -1);
}
bool TerrainA6::IsChunkLoading() const {
    return _chunkPool && _chunkPool->IsLoadingChunks();
}
bool TerrainA6::IsVisibleChunk(const Point2& coord) const {
    return _chunkPool && _chunkPool->IsVisibleChunk(coord);
}
TerrainChunk* TerrainA6::GetLoadedChunk(const Point2& coords) const {
    return _chunkPool ? _chunkPool->GetLoadedChunk(coords) : nullptr;
}
int TerrainA6::ChunkCount() const {
    return _chunkPool ? _chunkPool->Count() : 0;
}
TerrainChunk& TerrainA6::GetChunk(int index) const {
    // Needs the pool. Indices run from 0 to ChunkCount() - 1, and ChunkCount() is 0 without a
    // pool, so loops over it never get here too early.
    return _chunkPool->GetChunk(index);
}

void TerrainA6::SetCenterChunk(const Point2& coord) {
    // Emptied first, so that no chunk of the old surroundings is carried over to the new centre.
    _chunkPool->Reset();
    _chunkPool->MoveCenter(coord);
}

void TerrainA6::ReloadGrass() {
    for (int i = 0; i < ChunkCount(); ++i)
        GetChunk(i).ReloadGrass();
}

// The argument names a field of TileSet, not a texture, so the same field can be read from the
// current set and, if it is empty there, from the default one. The result is null when both leave
// it empty. There must be a terrain, since its instance is used directly.
std::shared_ptr<engine::Texture> TerrainA6::TextureOf(TileSet::Picture TileSet::*texture) {
    const TerrainA6& terrain = *Instance();
    const TileSet::Picture& own = terrain._currentTileSet->*texture;
    return own ? own : terrain._defaultTileSet.*texture;
}

std::shared_ptr<engine::Texture> TerrainA6::GetMaskTexture() {
    return TextureOf(&TileSet::MaskTexture);
}
std::shared_ptr<engine::Texture> TerrainA6::GetDamagedPropTexture() {
    return TextureOf(&TileSet::DamagedPropTexture);
}
std::shared_ptr<engine::Texture> TerrainA6::GetTileTextureFromBiome(Biome biome) {
    switch (biome) {
        case Biome::TemperateForest:
            return TextureOf(&TileSet::TemperateForestTexture);
        case Biome::TropicalForest:
            return TextureOf(&TileSet::TropicalForestTexture);
        case Biome::Desert:
            return TextureOf(&TileSet::DesertTexture);
        case Biome::Tundra:
            return TextureOf(&TileSet::TundraTexture);
        case Biome::SnowField:
            return TextureOf(&TileSet::SnowFieldTexture);
        case Biome::Grassland:
            return TextureOf(&TileSet::GrasslandTexture);
        case Biome::SwampMud:
            return TextureOf(&TileSet::SwampMudTexture);
        case Biome::Volcanic:
            return TextureOf(&TileSet::VolcanicTexture);
        case Biome::Lava:
            return TextureOf(&TileSet::LavaTexture);
        case Biome::PebbleBeach:
            return TextureOf(&TileSet::PebbleBeachTexture);
        case Biome::SandBeach:
            return TextureOf(&TileSet::SandBeachTexture);
        case Biome::ColdOcean:
            return TextureOf(&TileSet::ColdOceanTexture);
        case Biome::WarmOcean:
            return TextureOf(&TileSet::WarmOceanTexture);
        // Rivers and lakes share one texture.
        case Biome::River:
        case Biome::Lake:
            return TextureOf(&TileSet::LakeTexture);
        default:
            return nullptr;
    }
}
