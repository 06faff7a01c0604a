/*
 * Keeps the ground in step with a road artifact. A display update picks a sprite name from the
 * artifact's model record, and that name alone decides whether the tile is added to the chunk's
 * road grid or taken out. Walking is handled apart, through the chunk's collision data, on
 * completion and removal.
 */
#include "buildings/kinds/Road.h"

#include "gamedata/Artifacts.h"
#include "world/RoadGrid.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"

bool Road::OnUpdateDisplay(const ArtifactDisplay& display) {
    const auto record = Yaml::ArtifactModelDict::Get(display.Parts.Get("common"));
    _targetSprite = record && !record->file_names.empty() ? record->file_names.front() : std::string();
    OnUpdateTargetSprite();
    return true;
}

void Road::OnUpdateTargetSprite() {
    TerrainChunk* chunk = TerrainA6::GetChunkFromTile(WorldTile());
    if (!chunk)
        return;
    const Point2 tile = chunk->FromWorldTile(WorldTile());
    if (_targetSprite.empty())
        chunk->RoadGrid().RemoveRoad(tile);
    else
        chunk->RoadGrid().AddRoad(tile, _targetSprite);
}

void Road::ArtifactPlaced() {
    if (Artifact().BuildCompleted())
        OnCompleted();
    OnUpdateTargetSprite();
}

// From now on people walk faster here.
void Road::OnCompleted() {
    if (TerrainChunk* chunk = TerrainA6::GetChunkFromTile(WorldTile()))
        chunk->FillRoadCollisionToGrid(chunk->FromWorldTile(WorldTile()), Artifact());
}

void Road::OnRemoved() {
    if (TerrainChunk* chunk = TerrainA6::GetChunkFromTile(WorldTile()))
        chunk->RemoveFromCollisionGrid(Artifact(), false);
    // The name must be empty before the update below, which otherwise would add the road again
    // instead of removing it.
    _targetSprite.clear();
    OnUpdateTargetSprite();
}
