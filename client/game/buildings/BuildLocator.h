#pragma once

#include <memory>

#include "core/KSingleton.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "render/materials/RendererProxy.h"
#include "shared/Artifact.h"

namespace Building {
class Blueprint;
}
struct InputCommandMessage;

// The outline on the ground of the tiles that a building will take.
class BuildGrid : public engine::Component {
public:
    void Init(const Point2& size);
    void UpdateGrids(bool isPerpendicular);

    void OnCreate() override;

    REFLECTED_COMPONENT(BuildGrid)

private:
    float _height = 4;
    float _yOffset = 6;
    Point2 _size{1, 1};
};

// Shows where a building would stand: a ghost of it, and on every tile around whether it may be built there. It moves
// to the tile that the player taps.
class BuildLocator : public KSingleton<BuildLocator> {
public:
    using Rotation = Shared::Artifact::Rotation;
    enum class BuildGridState { Invalid, Valid, Estate };  // the last is the player's own land

    engine::Signal<const engine::Vec3&, const Point2&> PreviewPositionUpdated;  // its corner, and its size as it lies

    void SetArtifactBuildingMode(std::shared_ptr<Building::Blueprint> blueprint, const Point2& size);
    void ResetBuildingMode();  // what was chosen stays known
    void RotatePreview();      // around its middle

    const Point2& WorldTilePos() const { return _worldTilePos; }  // its corner
    const Point2& Size() const { return _size; }                  // before it is turned
    Point2 PlacedSize() const;
    Rotation PlacedRotation() const { return _rotation; }
    engine::Vec3 Center() const;
    bool IsAreaInAndOut() const { return _isAreaInAndOut; }  // it would stand half in a house
    BuildGridState MinState() const { return _minState; }    // of its tiles, the worst
    BuildGridState MaxState() const { return _maxState; }

    BuildGridState GetTileBuildState(const Point2& tile) const;

    void OnFrame() override;

    REFLECTED_COMPONENT(BuildLocator)

private:
    bool IsPerpendicular() const;
    Point2 GetCenterTile() const;  // from its corner
    static Point2 TileInMiddleOfScreen();
    void SetWorldTilePos(const Point2& tile);
    void UpdateTransform();
    void UpdateArea();
    void ShowPreview();
    void HidePreview();
    void UsePreview(engine::SceneObject& model);
    void InputTouched(const InputCommandMessage& message);

    engine::Ref<engine::SceneObject> _buildGridPrefab;
    float _previewMinAlpha = 0.5f;
    float _previewMaxAlpha = 0.7f;

    std::shared_ptr<Building::Blueprint> _blueprint;
    Point2 _worldTilePos;
    Point2 _size{1, 1};
    Rotation _rotation = Rotation::None;
    bool _isAreaInAndOut = false;
    BuildGridState _minState = BuildGridState::Invalid;
    BuildGridState _maxState = BuildGridState::Invalid;

    engine::Ref<engine::SceneObject> _buildingPreview;
    engine::Ref<BuildGrid> _buildGrid;
    engine::Ref<engine::SceneObject> _previewAsset;
    Render::RendererProxy _previewRenderers;
    bool _isPreviewVisible = false;
    int _previews = 0;
};
