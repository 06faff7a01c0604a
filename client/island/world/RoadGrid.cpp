/*
 * Keeps the roads of one chunk and builds their mesh. A change to a tile recomputes the pivots
 * around it at once and marks the affected grids, and OnFrame rebuilds a marked mesh as a whole,
 * however many changes came before. Directions are worked out only then, from pivots that are
 * already up to date, and kept until SetDirty. Pivots are in tiles of the world, since links cross
 * into other chunks; drawing turns them into units from the chunk's corner.
 */
#include "world/RoadGrid.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "core/Maths.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "world/RoadManager.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"

using engine::Rect;
using engine::Vec2;
using engine::Vec3;
using Utils::Maths::Normalized;

REFLECT_COMPONENT(RoadGrid, engine::Component, FIELDS(), CALLS())

namespace {
constexpr int Tiles = TerrainA6::NumTilesInChunkX;
constexpr float TileSize = TerrainA6::SingleTileSize;
// Opposite directions are two places apart, which DrawRoad needs to find the neighbour's way back.
constexpr std::array<Point2, 4> Directions{Point2(1, 0), Point2(0, 1), Point2(-1, 0), Point2(0, -1)};

bool IsInside(const Point2& tile) {
    return tile.x >= 0 && tile.y >= 0 && tile.x < Tiles && tile.y < Tiles;
}
// Row by row: with 16 tiles in a row, (3, 2) is slot 35. The 256 slots of _roads allow for no more
// than 16.
std::size_t SlotOf(const Point2& tile) {
    return static_cast<std::size_t>(tile.x + tile.y * Tiles);
}
Vec2 Within(const Rect& rect, float x, float y) {
    return {rect.X + x * rect.Width, rect.Y + y * rect.Height};
}
}

// Marks the grid that owns the tile, so a neighbour in another chunk is redrawn there. Grid has to
// be set before.
void RoadTile::SetDirty() {
    IsValidVectors = false;
    Grid->UpdateRoad();
}

RoadGrid::RoadGrid() = default;
RoadGrid::~RoadGrid() = default;

// Has to come before roads are added or drawn. The chunk is only pointed to and must outlive its
// use here.
void RoadGrid::Init(const TerrainChunk& chunk, engine::SceneObject& parent) {
    _chunk = &chunk;
    _roadMesh = std::make_shared<engine::Mesh>();
    _renderer = &Object().Owner().Create("Roads", &parent).AddComponent<engine::MeshRenderer>();
    _renderer->Shape = _roadMesh;
}

// A tile outside, such as (-1, 3), is looked up through RoadManager in the chunk where it lies,
// and is null if there is none.
RoadTile* RoadGrid::GetRoad(const Point2& tile) const {
    return IsInside(tile) ? _roads[SlotOf(tile)].get() : RoadManager::GetRoad(_chunk->ToWorldTile(tile));
}

void RoadGrid::AddRoad(const Point2& tile, const std::string& sprite) {
    if (!IsInside(tile))
        return;
    std::unique_ptr<RoadTile>& road = _roads[SlotOf(tile)];
    // An existing road keeps its object and only changes its sprite.
    if (!road)
        road = std::make_unique<RoadTile>();
    road->Sprite = sprite;
    road->Grid = this;
    road->SetDirty();
    // The neighbours have gained a link as well, so their pivots move too.
    UpdateRoadPivot(tile);
    UpdateRoadPivotsAround(tile);
}

void RoadGrid::RemoveRoad(const Point2& tile) {
    if (!IsInside(tile) || !_roads[SlotOf(tile)])
        return;
    // Emptied first, so that the neighbours no longer count this tile.
    _roads[SlotOf(tile)] = nullptr;
    UpdateRoadPivotsAround(tile);
    // A road without neighbours leaves nobody who would mark this grid.
    UpdateRoad();
}

void RoadGrid::ClearRoad() {
    for (auto& road : _roads)
        road = nullptr;
    UpdateRoad();
}

void RoadGrid::ForceUpdateRoads() {
    for (int slot = 0; slot < Tiles * Tiles; ++slot)
        UpdateRoadPivot({slot % Tiles, slot / Tiles});
}

void RoadGrid::UpdateRoadPivotsAround(const Point2& tile) const {
    for (const Point2& direction : Directions)
        UpdateRoadPivot(tile + direction);
}

// Ends move away from their only neighbour, bends towards their inner side, and all a little at random.
void RoadGrid::UpdateRoadPivot(const Point2& tile) const {
    RoadTile* road = GetRoad(tile);
    if (!road)
        return;
    const RoadManager& look = *RoadManager::Instance();
    // Starts from the middle of the tile each time, so that repeated calls don't add up.
    road->Pivot = _chunk->ToWorldTile(tile).ToVector2() + 0.5f;
    road->LinkCount = 0;
    if (!look.IsTileRoad()) {
        Point2 sum;
        for (const Point2& direction : Directions) {
            const Point2 beside = tile + direction;
            RoadTile* neighbour = GetRoad(beside);
            if (!neighbour)
                continue;
            // A neighbour's directions depend on this pivot, and the tiles beyond it draw their
            // strips with those directions. Both rings are therefore marked, in whichever chunk
            // they lie.
            neighbour->SetDirty();
            for (const Point2& further : Directions)
                if (RoadTile* other = GetRoad(beside + further))
                    other->SetDirty();
            sum = sum + direction;
            ++road->LinkCount;
        }
        // With a ratio of 0.3, an end linked to (1, 0) moves by -0.3 along x, and a bend between
        // (1, 0) and (0, 1) moves by 0.3 along both axes. Opposite links cancel out, so straight
        // roads stay in the middle.
        road->Pivot += sum.ToVector2() * (road->LinkCount <= 1 ? -look.PivotRatio() : look.PivotRatio());
        // Maps a hash from 0 to 1 to the range from -1 to 1 and adds it to both coordinates: 0.75
        // with an offset of 0.1 shifts by 0.05 tiles on each.
        if (look.RandomOffset() > 0)
            road->Pivot += (2 * _chunk->GetHashValue(ChunkHash::RoadGrid, tile.x, tile.y, 0) - 1) * look.RandomOffset();
    }
    road->SetDirty();
}

// Each link leans away from the others, so that bends become round.
void RoadGrid::UpdateRoadVectors(const Point2& tile) const {
    RoadTile* road = GetRoad(tile);
    // Does the work once until the next SetDirty, so DrawRoad may call this for each neighbour.
    if (!road || std::exchange(road->IsValidVectors, true))
        return;
    Vec2 sum(0);
    std::array<Vec2, 4> towards{};
    for (std::size_t i = 0; i < Directions.size(); ++i)
        if (const RoadTile* neighbour = GetRoad(tile + Directions[i])) {
            towards[i] = Normalized(neighbour->Pivot - road->Pivot);
            sum -= towards[i];
        }
    // Twice its own direction plus the negative sum leaves it minus all others. Links to (1, 0)
    // and (0, 1) give (0.71, -0.71) for the first; a single or a straight link keeps its
    // direction.
    for (std::size_t i = 0; i < Directions.size(); ++i)
        road->Vectors[i] = towards[i] == Vec2(0) ? Vec2(0) : Normalized(2.0f * towards[i] + sum);
}

void RoadGrid::OnFrame() {
    if (std::exchange(_isUpdatingRoad, false))
        UpdateRoadMesh();
}

void RoadGrid::UpdateRoadMesh() {
    _roadMesh->Clear();
    for (int slot = 0; slot < Tiles * Tiles; ++slot)
        if (_roads[static_cast<std::size_t>(slot)])
            DrawRoad({slot % Tiles, slot / Tiles});
    _roadMesh->UpdateBounds();
    _roadMesh->Changed();
    _renderer->SetSharedMaterial(RoadManager::Instance()->Material());
    _renderer->Object().SetActive(!_roadMesh->Positions.empty());
}

// Half of each link; the neighbour draws the other.
void RoadGrid::DrawRoad(const Point2& tile) {
    UpdateRoadVectors(tile);
    const RoadManager& look = *RoadManager::Instance();
    const RoadTile& road = *GetRoad(tile);
    // From tiles of the world to tiles of this chunk, which keeps the mesh relative to the chunk's
    // corner.
    const Vec2 origin = _chunk->ChunkTileOffset().ToVector2();
    const Rect roadUv = look.GetRoadRect(road.Sprite), maskUv = look.GetMaskingRect(road.LinkCount);
    bool isLinked = false;
    for (std::size_t i = 0; i < Directions.size() && !look.IsTileRoad(); ++i) {
        const RoadTile* neighbour = GetRoad(tile + Directions[i]);
        if (!neighbour)
            continue;
        // The neighbour's directions may be out of date, even in another chunk. Refreshing them
        // here doesn't clear that grid's mark, so it still redraws.
        UpdateRoadVectors(tile + Directions[i]);
        // Neighbouring tiles differ in parity, so between two roads that both have several links
        // the mask runs from 0 on one side to 1 on the other and meets at 0.5. Ends always run
        // from 1.
        FillMesh({road.Pivot - origin, road.Vectors[i]}, {neighbour->Pivot - origin, neighbour->Vectors[(i + 2) % 4]},
                 roadUv, maskUv, road.LinkCount == 1 || (tile.x + tile.y) % 2 == 0);
        isLinked = true;
    }
    if (!isLinked)
        FillDefaultMesh((road.Pivot - origin) * TileSize, roadUv, maskUv);
}

// Lays the flat place on the ground: its y becomes z. The three lists must grow together, as
// triangles index all of them alike.
void RoadGrid::AddVertex(const Vec2& place, const Vec2& roadUv, const Vec2& maskUv) {
    _roadMesh->Positions.emplace_back(place.x, 0, place.y);
    _roadMesh->Uvs.push_back(roadUv);
    _roadMesh->Uvs1.emplace_back(maskUv, 0, 0);
}

// Builds the two edges of the strip as curves and joins them with triangles. The end's direction
// points back along the link, so its sideways step has the opposite sign: with (1, 0) and (-1, 0)
// both steps go to (0, -1), the same side.
void RoadGrid::FillMesh(const End& begin, const End& end, const Rect& roadUv, const Rect& maskUv, bool reverseUv) {
    const RoadManager& look = *RoadManager::Instance();
    const auto edge = [&](float side) {
        const float reach = side * look.RoadWidth() / 2 / TileSize;
        return Utils::Maths::MakeBezierCurve4(begin.Pivot + Vec2(begin.Vector.y, -begin.Vector.x) * reach,
                                              end.Pivot + Vec2(-end.Vector.y, end.Vector.x) * reach, begin.Vector,
                                              end.Vector);
    };
    const auto right = edge(1), left = edge(-1);
    const Vec2 middle = (right.Get(0.5f) + left.Get(0.5f)) / 2.0f * TileSize;
    const float pictureSize = 1.4f * look.RoadWidth();
    // Lays the surface picture on from above, centred on the middle of the link, instead of
    // bending it along the curve. At a road width of 180 it spans 252 units, so a place 63 units
    // to the side of the middle reads at 0.75.
    const auto surface = [&](const Vec2& place) {
        const Vec2 share = (place - middle) / pictureSize + 0.5f;
        return Within(roadUv, share.x, share.y);
    };

    const auto first = static_cast<std::uint32_t>(_roadMesh->Positions.size());
    // At least one step, as the count is a divisor below.
    const int steps = std::max(look.CurveLineCount(), 1);
    for (int step = 0; step <= steps; ++step) {
        // Stops halfway: two steps give 0, 0.25 and 0.5.
        const float t = 0.5f * static_cast<float>(step) / static_cast<float>(steps);
        const float along = reverseUv ? 1 - t : t;
        const Vec2 places[] = {right.Get(t) * TileSize, left.Get(t) * TileSize};
        AddVertex(places[0], surface(places[0]), Within(maskUv, 0, along));
        AddVertex(places[1], surface(places[1]), Within(maskUv, 1, along));
    }
    auto& triangles = _roadMesh->Parts[0];
    // Each step added two vertices, and each pair but the last starts a quad. The indices count
    // from the first vertex of this strip, as the mesh holds many.
    for (std::uint32_t at = first; at < first + 2 * static_cast<std::uint32_t>(steps); at += 2)
        triangles.insert(triangles.end(), {at, at + 1, at + 2, at + 2, at + 1, at + 3});
}

// A square for a road without links and for tile roads. Its corners come in pairs like those of a
// strip, so the triangles follow the same pattern.
void RoadGrid::FillDefaultMesh(const Vec2& middle, const Rect& roadUv, const Rect& maskUv) {
    const RoadManager& look = *RoadManager::Instance();
    const float half = look.IsTileRoad() ? 140 : look.RoadWidth() / 2;
    const auto first = static_cast<std::uint32_t>(_roadMesh->Positions.size());
    for (const Vec2& corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 0), Vec2(1, 1)})
        AddVertex(middle + (corner * 2.0f - 1.0f) * half, Within(roadUv, corner.x, corner.y),
                  Within(maskUv, corner.x, corner.y));
    auto& triangles = _roadMesh->Parts[0];
    triangles.insert(triangles.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
}
