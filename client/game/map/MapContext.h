#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "core/BitArray2D.h"
#include "core/KSingleton.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"

namespace engine {
class Material;
class MaterialValues;
class Texture;
}
namespace engine::ui {
class Label;
class TextureWidget;
}
class FogOfWarCover;
struct MapBlock;

// The map of the island where the player is: a picture with a pixel for each tile, and what lies on it. There is one.
// It shows in the minimap, around the player, or in the world map, whole, wherever it is attached.
//
// Map positions are units of the interface from the middle of the island. The map is turned by 45 degrees, so that up
// on it is up on the screen.
class MapContext : public KSingleton<MapContext> {
public:
    using Vec2 = engine::Vec2;

    static constexpr int WorldMapSize = 1280;     // the island's edge on the world map
    static constexpr float MeterPerPixel = 0.5f;  // on the minimap

    engine::Signal<> ScaleChanged;
    engine::Signal<> Attached;

    void Attach(bool worldMapMode, engine::SceneObject& parent);
    bool IsWorldMapMode() const { return _isWorldMapMode; }
    bool IsLoadingCompleted() const;
    void ShowPosLabel(bool isShown);
    Vec2 PosLabelPlace() const;  // its middle

    int MapSize() const { return _mapSize; }      // tiles along each edge
    int MapUISize() const { return _mapUISize; }  // the same in units of the interface
    Vec2 TileToMapPosition(const Vec2& tile, bool applyScale) const;
    Vec2 ScreenPosToTilePos(const Vec2& pixels) const;

    // The world map can be moved and zoomed. The minimap stays with the player.
    float CurrentZoomScale() const { return _isWorldMapMode ? _zoomScale : 1; }
    float RelativeZoomScale() const;  // how large tiles appear, on islands of any size
    const Vec2& Offset() const { return _offset; }
    void Scale(float scale);
    void Zoom(float zoomDelta, const Vec2& center);  // the point at `center`, in pixels, stays where it is
    void Focus(const Vec2& offset);
    void FocusToTilePostion(const Vec2& tile);
    void ZoomForWarp();  // as far out as it goes, with the player in the middle

    // The server tells of chunks that the player has explored.
    void HandleDefoggedChunks(std::span<const ChunkPoint> chunks, std::span<const std::uint8_t> biomes);
    void Paint(const MapBlock& block, engine::Texture& picture) const;  // into that of a whole island
    engine::Color GetBiomeColor(std::uint8_t maskedBiome) const;
    void RefreshChunk(const Point2& chunk);  // its land has other owners
    const std::shared_ptr<engine::Texture>& Picture() const { return _picture; }

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(MapContext)

private:
    void ApplyTerrainMeta();
    void AskForChunks();
    void RecalcMapTextureSize();
    void RefreshMapPosition();
    void RefreshMapScale();
    void UpdatePosLabel();
    engine::Color GetTileColor(std::uint8_t maskedBiome, const Point2& tile) const;
    void UpdateLoadedChunks();
    void PaintDirtyChunks();
    std::vector<std::uint8_t>* BiomesOf(const Point2& chunk);  // null outside the island
    void BeforeRender(engine::MaterialValues& values) const;

    engine::Ref<engine::SceneObject> _container;  // the picture and what lies on it
    engine::Ref<engine::ui::TextureWidget> _mapTexture;
    std::shared_ptr<engine::Material> _worldMaterial;
    engine::Ref<engine::ui::Label> _posLabel;
    Vec2 _worldmapPosLabelOffset{0};
    Vec2 _minimapPosLabelOffset{0};
    std::vector<engine::Color> _biomeColors;
    engine::Color _landmarkColor;  // where nobody can walk
    engine::Color _scoopColor;     // where nothing grows

    FogOfWarCover* _fowCover = nullptr;
    std::shared_ptr<engine::Texture> _picture;
    std::vector<std::vector<std::uint8_t>> _biomes;  // of all chunks, row by row; empty for unknown ones
    BitArray2D _dirtyChunk;
    bool _hasDirtyChunk = false;
    bool _isWorldMapMode = false;
    Vec2 _offset{0};
    int _mapSize = 0;
    int _mapUISize = 0;
    float _zoomScale = 1;
    float _zoomMaxRatio = 1;
    Vec2 _playerTile{0};
    Point2 _humanePosition;
    bool _isPositionShown = false;
};
