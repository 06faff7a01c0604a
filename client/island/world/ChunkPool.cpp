/*
 * Keeps a square window of chunks filled around a centre that follows the player. Moving the
 * centre frees the chunks that fell out of the window, asks the server for new ones and fills
 * places beyond the island with the border chunk. Data comes in through Load, which shows it at
 * once or keeps it waiting for the next UpdateChunks. The centre doesn't follow the player again
 * until the whole pool is loaded.
 */
#include "world/ChunkPool.h"

#include <algorithm>
#include <cmath>

#include "engine/documents/Clone.h"
#include "engine/objects/SceneObject.h"
#include "messages/world/Chunk.h"
#include "net/Connections.h"
#include "world/ChunkData.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/TerrainMeta.h"

using Status = TerrainChunk::TerrainChunkLoadingStatus;

// Without a pattern the pool stays empty, and then IsEnoughChunkLoaded is never true.
ChunkPool::ChunkPool(int size, int range, const engine::SceneObject* pattern, engine::SceneObject& parent)
    : _visibleRange(range) {
    for (int i = 0; pattern && i < size; ++i) {
        engine::SceneObject& object = engine::Clone(*pattern, &parent);
        object.Place().SetLocalPosition(engine::Vec3(0));
        object.SetActive(true);
        _chunks.push_back(&object.GetOrAdd<TerrainChunk>());
    }
}

bool ChunkPool::UpdateChunks(const engine::Vec3& clientPosition) {
    // Waiting data goes first, as it may be what completes the pool and lets the centre move in
    // this same call.
    LoadBufferedChunks();
    if (_isLoadingChunks) {
        if (!IsEnoughChunkLoaded())
            return false;
        _isLoadingChunks = false;
    }
    // Before the first centre is set there is no deadzone to stay in, so the first call places it.
    if (IsValidCenter() && IsInDeadzone(clientPosition))
        return false;
    SetCenterChunkCoords(TerrainA6::ClientPositionToChunkCoords(clientPosition));
    return true;
}

// One unloaded chunk is enough to say no. The pool therefore must not be larger than the window: a
// range of 1 shows 3 by 3 chunks, and a tenth would stay unloaded and hold the centre where it is.
bool ChunkPool::IsEnoughChunkLoaded() const {
    return !_chunks.empty() && std::all_of(_chunks.begin(), _chunks.end(), [](const TerrainChunk* chunk) {
        return chunk->LoadingStatus() == Status::Loaded;
    });
}

bool ChunkPool::IsInDeadzone(const engine::Vec3& clientPosition) const {
    constexpr float Deadzone = 2200;  // wider than a chunk, so that nobody flips the centre by walking to and fro
    const engine::Vec3 middle =
        TerrainA6::ChunkCoordsToClientPosition(_centerChunkCoords.ToVector2() + engine::Vec2(0.5f), 0);
    return std::abs(clientPosition.x - middle.x) <= Deadzone && std::abs(clientPosition.z - middle.z) <= Deadzone;
}

void ChunkPool::SetCenterChunkCoords(const Point2& coords) {
    // The new centre must be in place before ResetFarChunks and Load, since both measure
    // visibility from it.
    _centerChunkCoords = coords;
    _isLoadingChunks = true;
    Connections::Frontend().Send(Messages::SetChunk{.Chunk = coords}, true);
    // Comes before the border chunks are loaded, because those look for unloaded chunks in the
    // pool.
    ResetFarChunks();
    const int count = TerrainMeta::ChunkCount;
    for (int x = coords.x - _visibleRange; x <= coords.x + _visibleRange; ++x)
        for (int y = coords.y - _visibleRange; y <= coords.y + _visibleRange; ++y)
            if (x < 0 || y < 0 || x >= count || y >= count)
                Load({x, y}, ChunkData::GetBorderChunk());
}

TerrainChunk* ChunkPool::Load(const Point2& coord, std::shared_ptr<ChunkData> chunkData) {
    // While no centre is set every place counts as visible, so early data isn't dropped here but
    // waits below.
    if (!IsVisibleChunk(coord))
        return nullptr;
    if (TerrainChunk* chunk = LoadChunk(coord, chunkData))
        return chunk;
    // One entry for each place: newer data replaces what was still waiting.
    std::erase_if(_chunkDataList, [&](const auto& waiting) { return waiting.first == coord; });
    _chunkDataList.emplace_back(coord, std::move(chunkData));
    return nullptr;
}

TerrainChunk* ChunkPool::LoadChunk(const Point2& coord, const std::shared_ptr<ChunkData>& chunkData) {
    if (!IsValidCenter())
        return nullptr;
    TerrainChunk* chunk = GetLoadedChunk(coord);
    if (chunk) {
        // A place that is already shown keeps its chunk and gets the new data, so `_loadedChunks`
        // holds no place twice.
        chunk->Reset();
    } else {
        chunk = GetAvailableChunk();
        if (!chunk)
            return nullptr;
        _loadedChunks.emplace_back(coord, chunk);
    }
    chunk->Load(coord, chunkData);
    if (ChunkLoaded && chunkData != ChunkData::GetBorderChunk())
        ChunkLoaded(*chunk);
    return chunk;
}

void ChunkPool::LoadBufferedChunks() {
    // The list is taken out first, because Load may put an entry back into `_chunkDataList` during
    // the loop. Entries that are out of sight by now are dropped by Load.
    for (auto& [coord, chunkData] : std::exchange(_chunkDataList, {}))
        Load(coord, std::move(chunkData));
}

void ChunkPool::ResetFarChunks() {
    std::erase_if(_loadedChunks, [this](const auto& loaded) {
        if (IsVisibleChunk(loaded.first))
            return false;
        loaded.second->Reset();
        return true;
    });
}

// The centre and the loading flag stay as they are.
void ChunkPool::Reset() {
    _chunkDataList.clear();
    _loadedChunks.clear();
    for (TerrainChunk* chunk : _chunks)
        chunk->Reset();
}

// A square, not a circle: with a range of 2 around (10, 10), (12, 8) is visible and (13, 10) is
// not.
bool ChunkPool::IsVisibleChunk(const Point2& coords) const {
    const Point2 away = coords - _centerChunkCoords;
    return !IsValidCenter() || (std::abs(away.x) <= _visibleRange && std::abs(away.y) <= _visibleRange);
}

TerrainChunk* ChunkPool::GetAvailableChunk() const {
    const auto free = std::find_if(_chunks.begin(), _chunks.end(), [](const TerrainChunk* chunk) {
        return chunk->LoadingStatus() == Status::Unloaded;
    });
    return free == _chunks.end() ? nullptr : *free;
}

TerrainChunk* ChunkPool::GetLoadedChunk(const Point2& coords) const {
    for (const auto& [coord, chunk] : _loadedChunks)
        if (coord == coords)
            return chunk;
    return nullptr;
}
