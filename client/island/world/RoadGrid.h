#pragma once

#include <array>
#include <memory>
#include <string>

#include "core/Point2.h"
#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

namespace engine {
class Mesh;
class MeshRenderer;
}
class RoadGrid;
class TerrainChunk;

// A tile with a road. Places count in tiles of the world.
struct RoadTile {
    std::string Sprite;  // the kind of road
    engine::Vec2 Pivot{0};
    std::array<engine::Vec2, 4> Vectors{};  // which way it leaves to each neighbour; zero where there is no road
    bool IsValidVectors = false;
    int LinkCount = 0;
    RoadGrid* Grid = nullptr;

    void SetDirty();  // its neighbours have changed
};

// The roads of a chunk, drawn as one surface: curved strips from tile to tile, also over the borders of chunks.
class RoadGrid : public engine::Component {
public:
    RoadGrid();
    ~RoadGrid() override;

    void Init(const TerrainChunk& chunk, engine::SceneObject& parent);  // which lies at the corner of the chunk

    // Tiles are counted within the chunk; those outside are asked of their own.
    void AddRoad(const Point2& tile, const std::string& sprite);
    void RemoveRoad(const Point2& tile);
    void ClearRoad();
    RoadTile* GetRoad(const Point2& tile) const;
    bool HasRoad(const Point2& tile) const { return GetRoad(tile); }

    void ForceUpdateRoads();  // after a change of the RoadManager's settings
    void UpdateRoad() { _isUpdatingRoad = true; }

    void OnFrame() override;

    REFLECTED_COMPONENT(RoadGrid)

private:
    // A place and a direction on one side of a strip.
    struct End {
        engine::Vec2 Pivot, Vector;
    };

    void UpdateRoadPivot(const Point2& tile) const;
    void UpdateRoadPivotsAround(const Point2& tile) const;
    void UpdateRoadVectors(const Point2& tile) const;
    void UpdateRoadMesh();
    void DrawRoad(const Point2& tile);
    void FillMesh(const End& begin, const End& end, const engine::Rect& roadUv, const engine::Rect& maskUv,
                  bool reverseUv);
    void FillDefaultMesh(const engine::Vec2& middle, const engine::Rect& roadUv, const engine::Rect& maskUv);
    void AddVertex(const engine::Vec2& place, const engine::Vec2& roadUv, const engine::Vec2& maskUv);

    std::array<std::unique_ptr<RoadTile>, 256> _roads;
    std::shared_ptr<engine::Mesh> _roadMesh;
    engine::Ref<engine::MeshRenderer> _renderer;
    const TerrainChunk* _chunk = nullptr;
    bool _isUpdatingRoad = false;
};
