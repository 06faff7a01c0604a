#pragma once

#include <memory>
#include <string>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace Messages {
struct RegionMapInfo;
}
namespace Player {
struct PlayerInfo;
}
namespace engine {
class Material;
class Texture;
}
namespace engine::ui {
class TextureWidget;
}
class BalloonContainer;
class FogOfSharedMap;

// The map of an island where the player is not, as far as he has explored it. What the server tells of it is all there
// is: no terrain is loaded for it.
class SharedMapContext : public engine::Component {
public:
    using Vec2 = engine::Vec2;

    static constexpr int MapUISize = 1280;

    engine::Signal<> InitFinished;  // the map that was asked for is ready
    engine::Signal<> ZoomChanged;

    void InitTerrain(const std::string& regionId, const Vec2& focus);
    int MapSize() const { return _mapSize; }  // tiles along each edge
    const Vec2& FocusPoint() const { return _focusPoint; }

    float ZoomScale() const { return _zoomScale; }
    const Vec2& Offset() const { return _offset; }
    void SetOffset(const Vec2& offset);              // what has been explored stays in sight
    void Zoom(float zoomDelta, const Vec2& center);  // the point at `center`, in pixels, stays where it is
    Vec2 TileToMapPosition(const Vec2& tile) const;  // from the middle of the island
    void SetPinPoint(const Player::PlayerInfo& info, const Vec2& tile);

    void OnCreate() override;

    REFLECTED_COMPONENT(SharedMapContext)

private:
    void HandleRegionMapInfo(const Messages::RegionMapInfo& message);
    void Include(const Vec2& tile);  // in what may be moved to the middle

    engine::Ref<engine::SceneObject> _container;
    engine::Ref<engine::ui::TextureWidget> _mapTexture;
    std::shared_ptr<engine::Material> _sharedMapMaterial;
    engine::Ref<FogOfSharedMap> _fogOfSharedMap;
    engine::Ref<BalloonContainer> _balloonContainer;

    std::string _regionId;  // whose map it is
    std::string _askedId;
    Vec2 _focusPoint{0};
    int _mapSize = 1;
    float _zoomScale = 1;
    Vec2 _offset{0};
    Vec2 _mapMin{0}, _mapMax{0};  // of what has been explored, without zoom
};
