#pragma once

#include <functional>
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "core/Point2.h"
#include "engine/math/Vectors.h"

namespace engine {
class SceneObject;
}
class ChunkData;
class TerrainChunk;

// The chunks around the player. They are made once and used again as the centre moves on.
class ChunkPool {
public:
    // `range` chunks are visible on each side of the centre.
    ChunkPool(int size, int range, const engine::SceneObject* pattern, engine::SceneObject& parent);

    // A chunk of the island, not of the sea around it, begins to show.
    std::function<void(TerrainChunk&)> ChunkLoaded;

    // Every frame. True when the centre has moved to where the player is.
    bool UpdateChunks(const engine::Vec3& clientPosition);

    void SetCenterChunkCoords(const Point2& coords);  // tells the server, which then sends its chunks
    void MoveCenter(const Point2& coords) { _centerChunkCoords = coords; }
    const Point2& CenterChunkCoords() const { return _centerChunkCoords; }
    bool IsValidCenter() const { return _centerChunkCoords.x >= 0; }
    bool IsLoadingChunks() const { return _isLoadingChunks; }
    bool IsEnoughChunkLoaded() const;

    // What no chunk is free for waits. Null then, and for places that can't be seen.
    TerrainChunk* Load(const Point2& coord, std::shared_ptr<ChunkData> chunkData);
    void Reset();

    bool IsVisibleChunk(const Point2& coords) const;
    bool IsInDeadzone(const engine::Vec3& clientPosition) const;
    TerrainChunk* GetLoadedChunk(const Point2& coords) const;
    int Count() const { return static_cast<int>(_chunks.size()); }
    TerrainChunk& GetChunk(int index) const { return *_chunks[static_cast<std::size_t>(index)]; }

private:
    TerrainChunk* LoadChunk(const Point2& coord, const std::shared_ptr<ChunkData>& chunkData);
    void LoadBufferedChunks();
    void ResetFarChunks();
    TerrainChunk* GetAvailableChunk() const;

    std::vector<std::pair<Point2, std::shared_ptr<ChunkData>>> _chunkDataList;  // waits for a free chunk
    std::vector<TerrainChunk*> _chunks;  // below the parent, like the pool's owner
    std::vector<std::pair<Point2, TerrainChunk*>> _loadedChunks;
    const int _visibleRange;
    Point2 _centerChunkCoords{-1, -1};
    bool _isLoadingChunks = false;
};
