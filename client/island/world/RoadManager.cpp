/*
 * Holds the look that all RoadGrids share and finds roads across chunks. Grids ask GetRoad for
 * tiles beyond their own border, and it passes the question to the grid of the chunk in charge.
 * They read the settings while they place and draw roads, so a change shows only once
 * ForceUpdateRoads has made them do so again.
 */
#include "world/RoadManager.h"

#include <algorithm>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/types/AssetType.h"
#include "world/RoadGrid.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/Viewer.h"

REFLECT(RoadManager::KeyRectStruct, Key, Rect)
REFLECT_COMPONENT(RoadManager, engine::Component,
                  FIELDS(_curveLineCount, _roadWidth, _pivotRatio, _randomOffset, _isTileRoad, _material, _spriteUvs,
                         _linkUvs),
                  CALLS())

RoadTile* RoadManager::GetRoad(const Point2& worldTile) {
    const TerrainChunk* chunk = TerrainA6::GetChunkFromTile(worldTile);
    return chunk ? chunk->RoadGrid().GetRoad(chunk->FromWorldTile(worldTile)) : nullptr;
}

void RoadManager::ForceUpdateRoads() {
    const Viewer* viewer = Viewer::Current();
    if (!viewer || !TerrainA6::HasInstance())
        return;
    // Covers the player's chunk and the eight around it; those that aren't loaded are skipped.
    const Point2 middle = TerrainA6::ClientPositionToChunkCoords(viewer->CurrentPosition());
    for (int x = -1; x <= 1; ++x)
        for (int y = -1; y <= 1; ++y)
            if (const TerrainChunk* chunk = TerrainA6::Instance()->GetLoadedChunk(middle + Point2(x, y)))
                chunk->RoadGrid().ForceUpdateRoads();
}

// An unknown sprite gives a default Rect instead of an error.
engine::Rect RoadManager::GetRoadRect(std::string_view sprite) const {
    const auto found = std::find_if(_spriteUvs.begin(), _spriteUvs.end(),
                                    [&](const KeyRectStruct& entry) { return entry.Key == sprite; });
    return found == _spriteUvs.end() ? engine::Rect{} : found->Rect;
}

// Two, three and four links all share index 2, and tile roads use index 0 whatever their count. A
// list that is too short gives a default Rect.
engine::Rect RoadManager::GetMaskingRect(int linkCount) const {
    const auto index = static_cast<std::size_t>(_isTileRoad ? 0 : std::clamp(linkCount, 0, 2));
    return index < _linkUvs.size() ? _linkUvs[index] : engine::Rect{};
}
